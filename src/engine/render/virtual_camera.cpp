#include "engine/render/virtual_camera.h"

#include <algorithm>

#include "engine/frame.h"
#include "engine/tween.h"

namespace {

struct ActiveVirtualCameras : Singleton<ActiveVirtualCameras> {
    std::vector<VirtualCamera*> cameras;  // the live one last
};

}  // namespace

VirtualCamera* VirtualCamera::Live() {
    const auto& cameras = ActiveVirtualCameras::Instance().cameras;
    return cameras.empty() ? nullptr : cameras.back();
}

void VirtualCamera::OnEnable() { ActiveVirtualCameras::Instance().cameras.push_back(this); }

void VirtualCamera::OnDisable() { std::erase(ActiveVirtualCameras::Instance().cameras, this); }

void CameraBrain::LateUpdate() {
    auto* camera = Owner().GetComponent<Camera>();
    VirtualCamera* const live = VirtualCamera::Live();
    if (!camera || !live) return;
    if (live != mLive) {
        mTime = mLive ? 0 : defaultBlend;  // the first one is taken at once
        mLive = live;
        mFromPosition = Owner().Position();
        mFromRotation = Owner().Rotation();
        mFromFov = camera->fieldOfView;
    }
    mTime += Frame::Instance().deltaTime;
    const float way = defaultBlend > 0 ? Eased(Ease::InOutSine, std::min(mTime / defaultBlend, 1.0f)) : 1;
    Owner().SetPosition(glm::mix(mFromPosition, live->Owner().Position(), way));
    Owner().SetRotation(glm::slerp(mFromRotation, live->Owner().Rotation(), way));
    camera->fieldOfView = glm::mix(mFromFov, live->fieldOfView, way);
}
