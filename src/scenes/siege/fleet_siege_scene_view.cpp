/*
 * Connects the siege's map in the scene with the code that fills its model. Each entry of the
 * model goes to the tower or route with the same id or key, and taps on towers come back through
 * onTowerClick. The constructor, the refreshes and the fades look up the scene anew, and without a
 * scene they change nothing.
 */
#include "scenes/siege/fleet_siege_scene_view.h"

#include "scenes/siege/fleet_siege_scene.h"

FleetSiegeSceneView::FleetSiegeSceneView() {
    const FleetSiegeScene* scene = FleetSiegeScene::Instance();
    if (!scene) return;
    // A tower holds one handler, so the view constructed last gets the taps.
    for (const auto& tower : scene->towerList)
        if (tower) tower->OnTowerClick = Guard(this, &FleetSiegeSceneView::OnTowerClickFunc);
}

void FleetSiegeSceneView::RefreshTowers(const FleetSiegeSceneModel::Towers& towerDictionary, bool isOpponent) {
    const FleetSiegeScene* scene = FleetSiegeScene::Instance();
    for (const auto& [id, model] : towerDictionary)
        if (FleetSiegeTower* tower = scene ? scene->GetTower(id) : nullptr) tower->Refresh(model, isOpponent);
}

void FleetSiegeSceneView::RefreshRoutes(const FleetSiegeSceneModel::Routes& routeDictionary, bool isOpponent) {
    const FleetSiegeScene* scene = FleetSiegeScene::Instance();
    for (const auto& [key, model] : routeDictionary)
        if (FleetSiegeRoute* route = scene ? scene->GetRoute(key) : nullptr) route->Refresh(model, isOpponent);
}

void FleetSiegeSceneView::Fade(bool isOut) {
    const FleetSiegeScene* scene = FleetSiegeScene::Instance();
    if (!scene) return;
    // The animations are not awaited, so towers and routes fade at the same time.
    for (const auto& tower : scene->towerList)
        if (tower) tower->PlayAnim(isOut ? "out" : "in");
    for (const auto& route : scene->routeList)
        if (route) route->PlayAnim(isOut);
}
