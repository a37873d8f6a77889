#include "engine/rig/camera_brain.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/render/camera.h"
#include "engine/rig/impulses.h"
#include "engine/scene/prefab.h"

void CameraBrain::ShowShot(VirtualCamera* from, VirtualCamera* to, float way) { mShot = {from, to, way}; }

void CameraBrain::OnDisable() {
    mView.reset();
    mShot.reset();
    mLive = nullptr;
}

void CameraBrain::ChangeTo(VirtualCamera& live) {
    const CameraBlend* custom = customBlends ? customBlends->Find(mLiveName, live.Owner().Name()) : nullptr;
    // If a blend is still running, the new one starts at the current view.
    mFrom = mTime >= mBlend.Duration() ? mLive : nullptr;
    mBlend = !mView ? CameraBlend{BlendStyle::Cut, 0} : custom ? *custom : defaultBlend;
    mFromView = mView.value_or(CameraView());
    mTime = 0;
    mLive = &live;
    mLiveName = live.Owner().Name();
}

void CameraBrain::FollowLiveCamera() {
    VirtualCamera* const live = VirtualCamera::Live();
    if (!live) {
        mView.reset();
        mLive = nullptr;
        return;
    }
    if (live != mLive) ChangeTo(*live);
    mTime += Frame::Instance().deltaTime;
    const float way = mBlend.WayAfter(mTime);
    if (way < 1 && mFrom && mFrom->IsActiveAndEnabled()) mFromView = mFrom->View();
    mView = Mixed(mFromView, live->View(), way);
}

void CameraBrain::LateUpdate() {
    FollowLiveCamera();
    std::optional<CameraView> view = mView;
    if (const auto shot = std::exchange(mShot, std::nullopt)) {
        const auto from = shot->from ? shot->from->View() : mView, to = shot->to ? shot->to->View() : mView;
        view = from && to ? Mixed(*from, *to, shot->way) : to ? to : from;
    }
    auto* camera = Owner().GetComponent<Camera>();
    if (!view || !camera) return;
    const CameraView shaken = Impulses::Instance().Shaken(*view, impulseChannels);
    Owner().SetPosition(shaken.position);
    Owner().SetRotation(shaken.rotation);
    camera->fieldOfView = shaken.fieldOfView;
}

GATHERED(TextTypes& types) { types.AddComponent<CameraBrain>("CameraBrain"); }
