#include "engine/rig/clip_cameras.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/render/mesh.h"
#include "engine/scene/prefab.h"

CameraView BlendListCamera::View() const {
    std::optional<CameraView> view;
    float time = mTime;
    for (const auto& [camera, blend, hold] : instructions) {
        if (camera) view = view ? Mixed(*view, camera->View(), blend.WayAfter(time)) : camera->View();
        time -= blend.Duration() + hold;
        if (time < 0) break;
    }
    return view ? *view : VirtualCamera::View();
}

void BlendListCamera::OnEnable() {
    mTime = 0;
    VirtualCamera::OnEnable();
}

void BlendListCamera::LateUpdate() { mTime += Frame::Instance().deltaTime; }

CameraView MixingCamera::View() const {
    CameraView view = VirtualCamera::View();
    float sum = 0;
    for (const auto& [camera, weight] : cameras) {
        if (!camera || weight <= 0) continue;
        sum += weight;
        view = Mixed(view, camera->View(), weight / sum);
    }
    return view;
}

void OrbitCamera::LateUpdate() {
    if (axisSpeed != 0) axisValue = std::remainder(axisValue + axisSpeed * Frame::Instance().deltaTime, 360.0f);
}

void TargetGroup::Recompute() {
    Vector3 mean(0);
    float sum = 0, heaviest = 0;
    for (const GroupSlot& slot : slots) {
        if (!slot.target || slot.weight <= 0) continue;
        mean += slot.target->Position() * slot.weight;
        sum += slot.weight;
        heaviest = std::max(heaviest, slot.weight);
    }
    mRadius = 0;
    if (sum <= 0) return;
    const auto forEachBall = [&](auto visit) {
        for (const GroupSlot& slot : slots)
            if (const float share = slot.weight / heaviest; slot.target && share > 0)
                visit(glm::mix(mean / sum, slot.target->Position(), share), slot.radius * share);
    };
    Bounds box;
    forEachBall([&](const Vector3& middle, float radius) { box.Add(middle - radius), box.Add(middle + radius); });
    forEachBall([&](const Vector3& middle, float radius) {
        mRadius = std::max(mRadius, glm::distance(middle, box.Center()) + radius);
    });
    Owner().SetPosition(box.Center());
}

GATHERED(TextTypes& types) {
    types.AddComponent<BlendListCamera>("BlendListCamera");
    types.AddComponent<MixingCamera>("MixingCamera");
    types.AddComponent<OrbitCamera>("OrbitCamera");
    types.AddComponent<TargetGroup>("TargetGroup");
}
