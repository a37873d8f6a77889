// Moves its object's camera to the live virtual camera, or to the cameras that a timeline shows.
#pragma once

#include "engine/rig/virtual_camera.h"
#include "engine/scene/late_order.h"

class CameraBrain : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraRig;

    CameraBlend defaultBlend;
    std::shared_ptr<CameraBlendTable> customBlends;  // blends between certain cameras, instead of defaultBlend
    int impulseChannels = 1;                         // bit mask of the channels whose impulses shake this camera
    FIELDS(defaultBlend, customBlends, impulseChannels)

    // Blends between two cameras for this frame; `way` is the progress, 0 to 1. Null: the live camera.
    void ShowShot(VirtualCamera* from, VirtualCamera* to, float way);

    void OnDisable() override;
    void LateUpdate() override;

private:
    struct Shot {
        Ref<VirtualCamera> from, to;
        float way;
    };

    void ChangeTo(VirtualCamera& live);
    void FollowLiveCamera();

    std::optional<Shot> mShot;
    std::optional<CameraView> mView;
    Ref<VirtualCamera> mLive, mFrom;
    std::string mLiveName;  // remains known if the camera is destroyed
    CameraView mFromView;
    CameraBlend mBlend;
    float mTime = 0;
};
