// Displays the siege's map from its model, and passes on taps on towers.
#pragma once

#include "base/tracked.h"
#include "scenes/siege/fleet_siege_scene_model.h"

class FleetSiegeSceneView : public Tracked {
public:
    FleetSiegeSceneView();

    Callback<void(int towerCid)> onTowerClick;

    void OnTowerClickFunc(int towerCid) { onTowerClick(towerCid); }
    void RefreshTowers(const FleetSiegeSceneModel::Towers& towerDictionary, bool isOpponent);
    void RefreshRoutes(const FleetSiegeSceneModel::Routes& routeDictionary, bool isOpponent);
    void FadeOut() { Fade(true); }
    void FadeIn() { Fade(false); }

private:
    void Fade(bool isOut);
};
