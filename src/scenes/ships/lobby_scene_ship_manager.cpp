/*
 * Chooses the ships that stand in the port and keeps their models in step with that list. OnShow
 * reads the graphics quality, then either releases everything or rebuilds mDefendShips and asks
 * the shared LobbyShipManager for the models. Each finished load ends in Place, which matches a
 * ship's index in the list to the slot of the same index at the port's camera. OnHide and Dispose
 * both release the models and empty the list.
 */
#include "scenes/ships/lobby_scene_ship_manager.h"

#include "config/system_config.h"
#include "items/ship_item_data.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/assets_loading/assets_loading_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/settings/system_config_manager.h"

namespace {

// Shown in the port for players who have no defence team yet.
ShipItemList StrongestShips(size_t count) {
    ShipItemList ships = Service<ShipBagService>().GetAllShip(ShipsOrderType::POWER);
    if (ships.size() > count) ships.resize(count);
    return ships;
}

}  // namespace

LobbySceneShipManager* LobbySceneShipManager::Current() {
    const auto* lobby = LobbySceneView::Current();
    return lobby ? lobby->LobbySceneShipManager() : nullptr;
}

void LobbySceneShipManager::OnShow() {
    const auto* quality = SystemConfigManager::Instance().QualitySetting();
    mNeedLoadPvpDefenceShips = quality && quality->QualityType >= QualityTypeEnum::High;
    if (!ShowShips()) return ReleaseShips();
    ListDefendShips();
    TryLoadShips();
}

void LobbySceneShipManager::OnHide() { ReleaseShips(); }
void LobbySceneShipManager::Dispose() { ReleaseShips(); }

// Also disposes of ships that have left the team.
void LobbySceneShipManager::ListDefendShips() {
    // The old list is kept until the new one is complete, so that a ship in both keeps its model.
    // Ships are compared by pointer, so an equal ship in a new object counts as another one.
    const auto before = std::exchange(mDefendShips, {});
    const auto& card = Service<UserService>().PlayerCardInfo();
    for (int index = 0; card && index < SystemConfig::PvpFormationMaxMemberNum; ++index) {
        const FormationSlotModel* member = card->DefenceTeamData.GetDefenceMemberByIndex(index);
        // Gaps close up: members at indexes 0 and 2 take slots 0 and 1.
        if (member && member->Ship) mDefendShips.push_back(member->Ship);
    }
    if (mDefendShips.empty()) mDefendShips = StrongestShips(SystemConfig::PvpFormationMaxMemberNum);
    for (const auto& ship : before)
        if (!std::ranges::count(mDefendShips, ship)) mShipManager.DisposeShipForLobby(ship.get());
}

void LobbySceneShipManager::TryLoadShips() {
    const auto& downloads = Service<AssetsLoadingService>();
    if (downloads.NeedOnDemandDownloading() && !downloads.IsCompleted()) return;
    for (size_t slot = 0; slot < mDefendShips.size(); ++slot)
        if (mDefendShips[slot]->ShipCfgId() > 0)
            mShipManager.LoadShipForLobby(mDefendShips[slot],
                                          Guard(this, [this, slot](LobbyShipLoader& loader) { Place(loader, slot); }));
}

void LobbySceneShipManager::Place(LobbyShipLoader& loader, size_t slot) {
    const auto* camera = LobbyCameraController::Instance();
    if (!loader.ShipGo()) return;
    // Without a slot for it, the model is hidden but stays loaded, and the manager still owns it.
    if (!camera || slot >= camera->DefendShipSlotList.size()) return loader.SetActive(false, false);
    loader.ShipGo()->SetParent(camera->DefendShipSlotList[slot], KeepPlace::Local);
    loader.ShipGo()->SetLocalPosition(Vector3(0));
}

// Also releases ships that are still loading.
void LobbySceneShipManager::ReleaseShips() {
    mShipManager.DisposeShipsForLobby();
    mDefendShips.clear();
}
