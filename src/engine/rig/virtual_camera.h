// A viewpoint for the scene's camera. The camera uses the one that was activated last, called the live one.
#pragma once

#include "engine/rig/camera_view.h"
#include "engine/scene/scene_object.h"

class VirtualCamera : public Component {
public:
    float fieldOfView = 60;
    // Without a target, the object's own position or rotation is used. Offsets rotate with their targets.
    Ref<SceneObject> follow, lookAt;
    Vector3 followOffset{0}, lookAtOffset{0};
    // Maximum share of the screen's width for the targets of a TargetGroup; 0: unlimited.
    float groupFraming = 0.8f;
    FIELDS(fieldOfView, follow, lookAt, followOffset, lookAtOffset, groupFraming)

    static VirtualCamera* Live();  // null if none is active

    virtual CameraView View() const;

    // Without own targets, a camera uses those of the BlendListCamera or MixingCamera above it.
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
