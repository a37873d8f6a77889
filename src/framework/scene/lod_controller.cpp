/*
 * Gathers the renderer lists of a model's collectors in one controller and switches them together.
 * Awake takes over the collectors below the owner, and later ones arrive through AddLodCollector.
 * LateUpdate then takes the fixed level or computes one from the camera distance, and passes it on
 * only if it changed or new lists wait for it.
 */
#include "framework/scene/lod_controller.h"

#include <algorithm>
#include <cmath>

#include "base/gathered.h"
#include "engine/render/camera.h"
#include "engine/render/render_settings.h"
#include "engine/scene/prefab.h"
#include "framework/scene/lod_settings.h"

namespace {

// Returns a factor for the distance from the camera, which is below 1 if the camera is zoomed in.
float ZoomedDistance(const Camera& camera) {
    constexpr float kWidestThatZooms = 30;
    // A view of 30 degrees or more gives 1. A view of 15 degrees gives tan(7.5) / tan(15), about
    // 0.49, so an object at 100 counts as one at 49.
    const float degrees = std::min(camera.FieldOfViewOnScreen(), kWidestThatZooms);
    return std::tan(glm::radians(degrees / 2)) / std::tan(glm::radians(kWidestThatZooms / 2));
}

}  // namespace

void LodController::Awake() {
    LodCollectorList.clear();
    InitMainCamera();
    for (LodCollector* collector : Owner().GetComponentsInChildren<LodCollector>(Inactive::Include))
        AddLodCollector(*collector);
}

void LodController::InitMainCamera() {
    if (Camera* camera = Camera::Main()) mMainCamera = camera;
}

void LodController::AddLodCollector(LodCollector& lodCollector) {
    // The new lists have not received a level yet, so the next update must run even if the level
    // stays the same.
    mNeedForceUpdate = true;
    TakeOver(lodCollector);
    for (LodCollector* child : lodCollector.ChildLodCollectors)
        if (child) TakeOver(*child);
}

void LodController::AddLodCollectorOf(const SceneObject& part) {
    if (auto* collector = part.GetComponent<LodCollector>()) AddLodCollector(*collector);
}

void LodController::TakeOver(LodCollector& collector) {
    // Awake can find a collector that is also listed as a child of another one. Without this check
    // its levels would be in the list twice.
    if (std::ranges::any_of(mTaken, [&](LodCollector* taken) { return taken == &collector; })) return;
    mTaken.emplace_back(&collector);
    LodCollectorList.push_back(collector.LodLevelsCollector);
    collector.Owner().DestroyComponent(collector);
}

void LodController::UpdateLod() {
    int level = FixedLodIndex;
    if (level < 0) {
        // If there is no main camera at the moment, the previous one is kept and still serves to
        // measure the distance.
        if (!mMainCamera || !mMainCamera->IsActiveAndEnabled()) InitMainCamera();
        if (!mMainCamera) return;
        const auto& quality = RenderSettings::Instance().quality;
        // A higher lodBias shortens the distance: with a bias of 2 and no zoom, 80 counts as 40.
        const Vector3 way =
            (Owner().Position() - mMainCamera->Owner().Position()) * (ZoomedDistance(*mMainCamera) / quality.lodBias);
        // maximumLodLevel is a lower bound for the index: at 1, level 0 is not used even close to
        // the camera. A fixed level ignores it.
        level = std::max(LodSettings::GetLodIndex(glm::dot(way, way)), quality.maximumLodLevel);
    }
    if (!mNeedForceUpdate && level == CurrentLodIndex) return;
    CurrentLodIndex = level;
    UpdateLod(level);
    mNeedForceUpdate = false;
}

void LodController::UpdateLod(int lodIndex) {
    for (LodLevelsCollector& levels : LodCollectorList) levels.UpdateLod(lodIndex);
}

GATHERED(TextTypes& types) {
    types.AddComponent<LodCollector>("LodCollector");
    types.AddComponent<LodController>("LodController");
}
