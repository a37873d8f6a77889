// The towers, routes and cameras of the siege's map.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/scene/mono_singleton.h"
#include "scenes/siege/fleet_siege_camera.h"
#include "scenes/siege/fleet_siege_route.h"
#include "scenes/siege/fleet_siege_tower.h"
#include "scenes/siege/scene_switcher.h"

class FleetSiegeScene : public MonoSingleton<FleetSiegeScene> {
public:
    Ref<FleetSiegeCameraRoot> cameraRoot;
    std::vector<Ref<FleetSiegeTower>> towerList;
    std::vector<Ref<FleetSiegeRoute>> routeList;
    uint32_t towerLayerMask = 0xFFFFFFFF;  // layers that taps can hit; bit n is layer n
    float dragCameraSmoothness = 0.5f, pinchCameraSmoothness = 100;
    Ref<FleetSiegeCamera> fleetSiegeCamera;
    Ref<Camera> mainCamera, uiCamera;
    std::shared_ptr<Material> normalRouteMat, allyRouteMat, opponentRouteMat;
    std::vector<Ref<FleetSiegeSceneSwitcher>> switchers;
    FIELDS(cameraRoot, towerList, routeList, towerLayerMask, dragCameraSmoothness, pinchCameraSmoothness,
           fleetSiegeCamera, mainCamera, uiCamera, normalRouteMat, allyRouteMat, opponentRouteMat, switchers)

    void Switch(bool isOpponent, bool init);
    FleetSiegeTower* GetTower(int towerCid) const;  // null if there is none
    FleetSiegeRoute* GetRoute(int fromTower, int toTower) const {
        return GetRoute(FleetSiegeSceneModel::RouteKey(fromTower, toTower));
    }
    FleetSiegeRoute* GetRoute(const FleetSiegeSceneModel::RouteKey& key) const;

    // Positions are in pixels from the bottom left.
    void HandleClickTowerEvent(const Vector3& screenPoint);
    void HandleDragMapEvent(const Vector2& direction);
    void HandlePinchMapEvent(float scale);
};
