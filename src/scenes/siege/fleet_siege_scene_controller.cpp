/*
 * Builds the state of the siege's towers and routes from configuration rows and the service's
 * siege data, stores it in the model and hands it to the view. Service events only mark the scene
 * dirty, and a repeating task rebuilds it soon afterwards. Switching sides rebuilds it at once,
 * because the model holds just the side on display. A tap on a tower is checked against that same
 * model before its window opens.
 */
#include "scenes/siege/fleet_siege_scene_controller.h"

#include "config/fleet_pvp_route_raw.h"
#include "engine/audio/sound_group.h"
#include "scenes/siege/fleet_siege_scene.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/siege_state.h"
#include "ui/siege/tower_window.h"

namespace {

using Model = FleetSiegeSceneModel;

// Interval between checks of the dirty flag. Events that arrive within one interval share a single
// rebuild.
constexpr float kSecondsOfPass = 0.1f;

// The attacks on one side's towers, and the teams that defend them. Null if not known yet.
struct Side {
    // The pointers refer into the siege data, so a Side must not outlive it. Without data both
    // stay null.
    Side(const FleetSiegeData* siege, bool isOpponent) {
        if (!siege) return;
        const auto& beaten = isOpponent ? siege->OpponentTowerBeAtkInfoList : siege->AllyTowerBeAtkInfoList;
        const auto& defended = isOpponent ? siege->OpponentTowerDefInfoList : siege->AllyTowerDefInfoList;
        attacks = beaten ? &*beaten : nullptr;
        defences = defended ? &*defended : nullptr;
    }

    // While the attacks are unknown, no tower counts as fallen.
    bool HasFallen(int towerCid) const { return attacks && attacks->IsTowerBeAtkFall(towerCid); }

    const FleetTowerBeAtkInfoListData* attacks = nullptr;
    const FleetTowerDefInfoListData* defences = nullptr;
};

// The order of the checks matters: before FbstMatch no tower has a state, and a fall takes
// precedence over whether the tower can be reached. A tower without predecessors is attackable
// from FbstMatch on.
Model::TowerState StateOf(const fleet_pvp_route_raw& row, const Side& side) {
    const protocol::FleetBattleStageType stage = StageOfSiege();
    if (stage < protocol::FbstMatch) return Model::TowerState::None;
    if (side.HasFallen(row.id)) return Model::TowerState::Fall;
    if (row.pre_route_id.empty()) return Model::TowerState::Attackable;
    // One fallen predecessor is enough: a tower with predecessors 2 and 3 opens when either falls.
    // During FbstMatch it stays locked, and after that, unknown attacks leave it open.
    const bool isOpen =
        stage != protocol::FbstMatch &&
        (!side.attacks || std::ranges::any_of(row.pre_route_id, [&](int id) { return side.HasFallen(id); }));
    return isOpen ? Model::TowerState::Attackable : Model::TowerState::Dissable;
}

}  // namespace

FleetSiegeSceneController::FleetSiegeSceneController(std::unique_ptr<FleetSiegeSceneModel> model,
                                                     std::unique_ptr<FleetSiegeSceneView> view)
    : mModel(std::move(model)), mView(std::move(view)), mFleetSiegeService(Service<FleetSiegeService>()) {
    // The map must be set before the first update, which looks up the towers by it.
    mModel->mapId = MapOfSiege();
    TryUpdateScene();
    if (FleetSiegeScene* scene = FleetSiegeScene::Instance()) scene->Switch(mModel->isOpponent, false);
    mView->onTowerClick = Guard(this, [this](int towerCid) { ShowTowerInfoWindow(towerCid); });
    // The handlers rebuild nothing themselves; they set a flag that KeepUpdating picks up.
    for (Event<>* event : {&mFleetSiegeService.onUpdateFBPrepareStageRouteDefenceInfoNtfMsg,
                           &mFleetSiegeService.onLoadFBPrepareStageRouteDefenceInfosAckMsg,
                           &mFleetSiegeService.onUpdateFBBattleStageRouteBeAtkedInfoNtfMsg,
                           &mFleetSiegeService.onLoadFBBattleStageFleetInfoAckMsg})
        event->Add(this, &FleetSiegeSceneController::SetSceneDirty);
    KeepUpdating();
}

Task<> FleetSiegeSceneController::KeepUpdating() {
    // The wait is in the loop's last clause, so Update runs once before the first wait.
    for (;; co_await Seconds(kSecondsOfPass)) Update();
}

Model::Towers FleetSiegeSceneController::GetTowerDictionary(bool isOpponent, int mapCid) const {
    const Side side(mFleetSiegeService.Data().get(), isOpponent);
    std::vector<int> own;
    // For the opponent's side this list stays empty, so takeOverByMe is false for all its towers.
    if (!isOpponent && side.defences) own = side.defences->GetPlayerDeplyedTowerIdList(OwnPlayerId());
    Model::Towers towers;
    for (const auto& [id, row] : TowersOfMap(mapCid)) {
        // A row without a building still gets an entry, with an empty name and no slots.
        const fleet_pvp_building_info_raw* building = row->Building_Ref();
        towers[id] = {.id = id,
                      .name = building ? row->BuildingName() : "",
                      .state = StateOf(*row, side),
                      .deployedSlotNum = side.defences ? side.defences->GetDeployedDefenceTeamCountByTowerCid(id) : 0,
                      .totalSlotNum = building ? building->team_num : 0,
                      .takeOverByMe = std::ranges::count(own, id) > 0};
    }
    return towers;
}

Model::Routes FleetSiegeSceneController::GetRouteDictionary(bool isOpponent, int mapCid) const {
    const Side side(mFleetSiegeService.Data().get(), isOpponent);
    Model::Routes routes;
    // Routes come from the predecessors in the rows: tower 5 with predecessors 2 and 3 yields one
    // route for each pair.
    for (const auto& [id, row] : TowersOfMap(mapCid))
        for (const int before : row->pre_route_id) {
            const Model::RouteKey key(before, id);
            // A fall at either end is enough to show the route as taken.
            const bool isTaken = side.HasFallen(before) || side.HasFallen(id);
            // The ends are read from the key so that they match it. If a key occurs again, the
            // first route stays.
            routes.try_emplace(key, Model::Route{key.fromTower, key.toTower,
                                                 isTaken ? Model::RouteState::TakeOver : Model::RouteState::None});
        }
    return routes;
}

void FleetSiegeSceneController::TryUpdateScene() {
    // Cleared before the rebuild, so that a change reported during it leads to another pass
    // instead of being lost.
    mIsSceneDirty = false;
    mModel->towerDictionary = GetTowerDictionary(mModel->isOpponent, mModel->mapId);
    mModel->routeDictionary = GetRouteDictionary(mModel->isOpponent, mModel->mapId);
    mView->RefreshTowers(mModel->towerDictionary, mModel->isOpponent);
    mView->RefreshRoutes(mModel->routeDictionary, mModel->isOpponent);
}

void FleetSiegeSceneController::SwitchSide() {
    // The side changes first because TryUpdateScene reads it. FadeIn comes last, when the view
    // already has the new side's towers and routes.
    mModel->isOpponent = !mModel->isOpponent;
    TryUpdateScene();
    if (FleetSiegeScene* scene = FleetSiegeScene::Instance()) scene->Switch(mModel->isOpponent, false);
    mView->FadeIn();
}

void FleetSiegeSceneController::ShowTowerInfoWindow(int towerCid, int) {
    const auto tower = mModel->towerDictionary.find(towerCid);
    // Only towers of the side and map on display are in the dictionary; other ids are ignored.
    if (tower == mModel->towerDictionary.end()) return;
    // Locked towers are refused only on the opponent's side and only up to the end of FbstBattle.
    // Later, or on the own side, their window opens.
    if (mModel->isOpponent && StageOfSiege() <= protocol::FbstBattle &&
        tower->second.state == Model::TowerState::Dissable)
        return Toast::ShowLocId("LOC_TOWER_LOCKED");
    const fleet_pvp_route_raw* row = fleet_pvp_route_raw::GetData(towerCid);
    // A missing row or building only skips the sound; the window still opens. A building_type of 2
    // plays FleetSiege_Tower2.
    if (const auto* building = row ? row->Building_Ref() : nullptr)
        Sounds::Instance().Play(fmt::format("FleetSiege_Tower{}", building->building_type));
    UIWindowManager::Instance().ShowWindow<UIFleetSiegeDefenceTowerWindow>(
        UIFleetSiegeDefenceTowerWindowParam{.isOpponent = mModel->isOpponent, .towerCid = towerCid});
}
