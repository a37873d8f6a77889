#include "engine/rig/virtual_camera.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/rig/clip_cameras.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"

namespace {

struct ActiveVirtualCameras : Singleton<ActiveVirtualCameras> {
    std::vector<VirtualCamera*> cameras;  // the active ones; Live() returns the last
};

constexpr float kWidestFraming = 100;  // maximum degrees of the field of view when a TargetGroup widens it

}  // namespace

VirtualCamera* VirtualCamera::Live() {
    const auto& cameras = ActiveVirtualCameras::Instance().cameras;
    return cameras.empty() ? nullptr : cameras.back();
}

const VirtualCamera* VirtualCamera::Leader() const {
    const auto* above = Owner().Parent() ? Owner().Parent()->GetComponentInParents<VirtualCamera>() : nullptr;
    return above && above->LeadsOthers() ? above : nullptr;
}

SceneObject* VirtualCamera::FollowTarget() const {
    if (follow) return follow;
    return Leader() ? Leader()->FollowTarget() : nullptr;
}

SceneObject* VirtualCamera::LookAtTarget() const {
    if (lookAt) return lookAt;
    return Leader() ? Leader()->LookAtTarget() : nullptr;
}

CameraView VirtualCamera::View() const { return ViewFrom(followOffset); }

CameraView VirtualCamera::ViewFrom(const Vector3& offset) const {
    CameraView view{Owner().Position(), Owner().Rotation(), fieldOfView, std::nullopt};
    if (const SceneObject* target = FollowTarget()) view.position = target->Position() + target->Rotation() * offset;
    const SceneObject* target = LookAtTarget();
    if (!target) return view;
    view.aim = target->Position() + target->Rotation() * lookAtOffset;
    const float distance = glm::distance(*view.aim, view.position);
    if (distance < 1e-4f) return view;
    view.rotation = LookRotation(*view.aim - view.position);
    if (const auto* group = target->GetComponent<TargetGroup>(); group && groupFraming > 0) {
        const Screen& screen = Screen::Instance();
        const float share = groupFraming * static_cast<float>(screen.width) / static_cast<float>(screen.height);
        const float needed = glm::degrees(2 * std::atan(group->Radius() / share / distance));
        view.fieldOfView = std::max(fieldOfView, std::min(needed, kWidestFraming));
    }
    return view;
}

void VirtualCamera::OnEnable() {
    if (!Leader()) ActiveVirtualCameras::Instance().cameras.push_back(this);
}

void VirtualCamera::OnDisable() { std::erase(ActiveVirtualCameras::Instance().cameras, this); }

GATHERED(TextTypes& types) { types.AddComponent<VirtualCamera>("VirtualCamera"); }
