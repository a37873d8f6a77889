// Places that the scene's camera can take. The one that was activated last is live, and the camera's brain moves there.
#pragma once

#include "engine/rig/camera_view.h"
#include "engine/scene/scene_object.h"

class VirtualCamera : public Component {
public:
    float fieldOfView = 60;
    // Without a target it has the place, or the rotation, of its object. The offsets turn with their targets.
    Ref<SceneObject> follow, lookAt;
    Vector3 followOffset{0}, lookAtOffset{0};
    float groupFraming = 0.8f;  // it widens until a TargetGroup that it looks at fills no more of the width; 0: never
    FIELDS(fieldOfView, follow, lookAt, followOffset, lookAtOffset, groupFraming)

    static VirtualCamera* Live();  // null when none is active

    virtual CameraView View() const;  // also while it is switched off

    // A camera below a blend list or a mix is never live by itself, and takes the targets that it lacks from there.
    SceneObject* FollowTarget() const;
    SceneObject* LookAtTarget() const;

    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual bool LeadsOthers() const { return false; }
    CameraView ViewFrom(const Vector3& offset) const;

private:
    const VirtualCamera* Leader() const;
};
