// Places that the scene's camera can take. The one that was activated last is live, and the camera moves there.
#pragma once

#include "engine/render/camera.h"

class VirtualCamera : public Component {
public:
    float fieldOfView = 60;
    FIELDS(fieldOfView)

    static VirtualCamera* Live();  // null when none is active

    void OnEnable() override;
    void OnDisable() override;
};

// Stands beside the camera that follows them.
class CameraBrain : public Component {
public:
    static constexpr int kOrder = 100;  // after all that moves, before all that follows the camera

    float defaultBlend = 1;  // seconds
    FIELDS(defaultBlend)

    void LateUpdate() override;

private:
    Ref<VirtualCamera> mLive;
    Vector3 mFromPosition{0};
    Quaternion mFromRotation = kNoRotation;
    float mFromFov = 60, mTime = 0;
};
