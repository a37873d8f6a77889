// Fills the siege's map from what the service knows, follows its changes, and opens the window of a tower.
#pragma once

#include <memory>

#include "base/task.h"
#include "scenes/siege/fleet_siege_scene_view.h"

class FleetSiegeService;

class FleetSiegeSceneController : public Tracked {
public:
    // The scene is loaded by now.
    FleetSiegeSceneController(std::unique_ptr<FleetSiegeSceneModel> model, std::unique_ptr<FleetSiegeSceneView> view);

    FleetSiegeSceneModel::Towers GetTowerDictionary(bool isOpponent, int mapCid) const;
    FleetSiegeSceneModel::Routes GetRouteDictionary(bool isOpponent, int mapCid) const;

    void SetSceneDirty() { mIsSceneDirty = true; }  // it is built again with the next pass
    void Update() {
        if (mIsSceneDirty) TryUpdateScene();
    }
    void TryUpdateScene();

    // Around the moment in which nothing of the map is seen.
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
