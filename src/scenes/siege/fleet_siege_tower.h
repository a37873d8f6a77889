// A tower of the siege's map, with a panel, a marker and a collider for taps.
#pragma once

#include "base/task.h"
#include "engine/scene/scene_object.h"
#include "scenes/siege/fleet_siege_scene_model.h"

class UIPanel;

namespace siege {
class UI_Component_FleetSiege_Tower;
}

class FleetSiegeTower : public Component {
public:
    int id = 0;  // row id in fleet_pvp_route
    Ref<SceneObject> attackableStatePrefab, fallStatePrefab;
    FIELDS(id, attackableStatePrefab, fallStatePrefab)

    Callback<void(int towerCid)> OnTowerClick;

    int Id() const { return id; }
    void Refresh(const FleetSiegeSceneModel::Tower& model, bool isOpponent);
    void RefreshMyHead();  // shows the player's current data on the panel
    void RefreshState(FleetSiegeSceneModel::TowerState state);
    Task<> PlayAnim(std::string name);
    void OnClickFunc() { OnTowerClick(id); }
    void ResetObjects();  // hides the markers for an attackable and a fallen tower

    void Awake() override;
    void OnDestroy() override { OnTowerClick = {}; }

private:
    siege::UI_Component_FleetSiege_Tower* UI() const;
    void ShowMarker(Ref<SceneObject>& marker, const SceneObject* original);

    Ref<UIPanel> mPanel;
    Ref<SceneObject> mAttackStateObj, mFallStateObj;
};
