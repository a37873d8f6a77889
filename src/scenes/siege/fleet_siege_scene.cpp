/*
 * Gives access to the towers and routes of the siege's map and turns input into actions on it.
 * Taps cast a ray to find a tower, while drags and pinches only hand a new position or distance to
 * the siege camera, which applies and limits them in its late update.
 */
#include "scenes/siege/fleet_siege_scene.h"

#include "base/gathered.h"
#include "engine/physics/physics_space.h"
#include "engine/scene/prefab.h"

namespace {

// Use a fixed time, because with the real frame time, the same drag would move the map further on a slow device.
constexpr float kFrameTime = 1 / 60.0f;

}  // namespace

void FleetSiegeScene::Switch(bool isOpponent, bool init) {
    for (const auto& switcher : switchers)
        if (switcher) switcher->Switch(isOpponent, init);
}

FleetSiegeTower* FleetSiegeScene::GetTower(int towerCid) const {
    for (const auto& tower : towerList)
        if (tower && tower->Id() == towerCid) return tower;
    return nullptr;
}

FleetSiegeRoute* FleetSiegeScene::GetRoute(const FleetSiegeSceneModel::RouteKey& key) const {
    // Entries that are null or lack a tower at either end are skipped.
    for (const auto& route : routeList)
        if (route && route->FromTower() && route->ToTower() &&
            FleetSiegeSceneModel::RouteKey(route->FromTower()->Id(), route->ToTower()->Id()) == key)
            return route;
    return nullptr;
}

void FleetSiegeScene::HandleClickTowerEvent(const Vector3& screenPoint) {
    PhysicsSpace* space = PhysicsSpace::Instance();
    if (!uiCamera || !space) return;
    const Ray ray = uiCamera->ScreenToRay(screenPoint);
    for (const RayHit& hit : space->RayCastAll(ray.origin, ray.direction, uiCamera->farPlane)) {
        // Bit n of the mask admits layer n, so a mask of 8 admits only layer 3.
        if (!(towerLayerMask >> hit.object->layer & 1)) continue;
        if (auto* tower = hit.object->GetComponent<FleetSiegeTower>(); tower && hit.object->IsActive())
            tower->OnClickFunc();
        // The first hit on an admitted layer ends the search, even if it is no tower or is
        // inactive.
        return;
    }
}

void FleetSiegeScene::HandleDragMapEvent(const Vector2& direction) {
    if (!fleetSiegeCamera) return;
    // With smoothness 0.5, a direction of 120 moves the target by 1 unit.
    fleetSiegeCamera->SetPosition(fleetSiegeCamera->Position() + direction * kFrameTime * dragCameraSmoothness);
}

void FleetSiegeScene::HandlePinchMapEvent(float scale) {
    if (!fleetSiegeCamera) return;
    // A positive scale brings the camera closer: 0.3 with smoothness 100 takes off 0.5.
    fleetSiegeCamera->SetDistance(fleetSiegeCamera->Distance() - kFrameTime * scale * pinchCameraSmoothness);
}

GATHERED(TextTypes& types) { types.AddComponent<FleetSiegeScene>("FleetSiegeScene"); }
