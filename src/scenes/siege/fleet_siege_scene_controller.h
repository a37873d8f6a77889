// Fills and updates the siege's map, and opens the window of a tapped tower.
#pragma once

#include <memory>

#include "base/task.h"
#include "scenes/siege/fleet_siege_scene_view.h"

class FleetSiegeService;

class FleetSiegeSceneController : public Tracked {
public:
    // The scene must be loaded.
    FleetSiegeSceneController(std::unique_ptr<FleetSiegeSceneModel> model, std::unique_ptr<FleetSiegeSceneView> view);

    FleetSiegeSceneModel::Towers GetTowerDictionary(bool isOpponent, int mapCid) const;
    FleetSiegeSceneModel::Routes GetRouteDictionary(bool isOpponent, int mapCid) const;

    void SetSceneDirty() { mIsSceneDirty = true; }
    void Update() {
        if (mIsSceneDirty) TryUpdateScene();
    }
    void TryUpdateScene();

    // Call BeforeSwitchSide before clouds hide the map, and SwitchSide while they hide it.
    void BeforeSwitchSide() { mView->FadeOut(); }
    void SwitchSide();

    void ShowTowerInfoWindow(int towerCid, int slot = 0);

private:
    Task<> KeepUpdating();

    std::unique_ptr<FleetSiegeSceneModel> mModel;
    std::unique_ptr<FleetSiegeSceneView> mView;
    FleetSiegeService& mFleetSiegeService;
    bool mIsSceneDirty = false;
};
