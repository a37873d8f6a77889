// Stands beside a camera, and moves it to the live virtual camera, or to those of a timeline.
#pragma once

#include "engine/rig/virtual_camera.h"
#include "engine/scene/late_order.h"

class CameraBrain : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraRig;

    CameraBlend defaultBlend;
    std::shared_ptr<CameraBlendTable> customBlends;  // read when a blend begins
    int impulseChannels = 1;                         // bits
    FIELDS(defaultBlend, customBlends, impulseChannels)

    // For this frame only. A missing camera stands for the view that the brain would have by itself.
    void ShowShot(VirtualCamera* from, VirtualCamera* to, float way);

    void OnDisable() override;  // the first camera after it is taken at once
    void LateUpdate() override;

private:
    struct Shot {
        Ref<VirtualCamera> from, to;
        float way;
    };

    void ChangeTo(VirtualCamera& live);
    void FollowLiveCamera();

    std::optional<Shot> mShot;
    std::optional<CameraView> mView;  // without shot and impulses
    Ref<VirtualCamera> mLive, mFrom;
    std::string mLiveName;  // it may be destroyed before the next one comes
    CameraView mFromView;
    CameraBlend mBlend;
    float mTime = 0;
};
