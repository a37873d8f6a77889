// Commands for ships on the stage without their windows, and for the quality tier:
//
//     quality High                        as if the player chose it
//     expect 5 ships in the port
//     receive ships 105,204               only presents them; the player does not get them
//     show ship 105                       on the stage, without any window; touches move its camera
//     show ship 104 in skin 1 with flag 5
//     expect the ship seen from 60 to 90  degrees from its bow
//     expect a view of 20 to 30           degrees from top to bottom
//     expect a ship on the stage
//     leave the stage
#include "client/script/command.h"
#include "config/ship_info_raw.h"
#include "engine/render/camera.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship.pb.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "scenes/ships/nation_wave_adjuster.h"
#include "services/settings/quality_setting_manager.h"
#include "services/settings/system_config_manager.h"
#include "ui/common/rewards/ship_presentation.h"
#include "ui/framework/ui_layers.h"

namespace {

// This and the next function look up their object at each use instead of keeping it, because it is
// tied to the port; elsewhere the commands fail.
LobbyShipCameraController& ShipStage() { return Need(LobbyShipCameraController::Instance(), "the port's stage"); }
LobbyShipManager& LobbyShips() { return Need(LobbyShipManager::Current(), "the port's ships"); }

// Makes an item from the table row alone, without data of an owned ship. An unknown kind fails
// here, before anything is shown.
std::shared_ptr<ShipItemData> NewShipOfKind(int kind) {
    return std::make_shared<ShipItemData>(&Need(ship_info_raw::GetData(kind), "such ship"), false);
}

// Both limits are included. The range does not wrap around at 360 degrees: "from 350 to 10"
// accepts no angle at all.
void ExpectWithin(float value, const Arguments& say) {
    if (value < say.Number(0) || value > say.Number(1)) throw std::runtime_error(fmt::format("it is {}", value));
}

void ChooseQuality(const Arguments& say) {
    const auto tier = EnumValue<QualityTypeEnum>(say[0]);
    if (!tier) throw std::runtime_error("there is no such tier");
    // A reference to the settings themselves, so the assignments below change them directly. The
    // automatic choice is switched off too, or the settings would contradict the tier chosen by
    // hand.
    auto& saved = *SystemConfigManager::Instance().QualitySetting();
    saved.IsAutoQuality = false;
    saved.QualityType = *tier;
    QualitySettingManager::Instance().ChangeQualitySetting(*tier, true);
}

void ExpectShipsInPort(const Arguments& say) {
    int count = 0;
    // Adds up the active ships below each slot; an empty slot or a hidden ship adds nothing. The
    // count is taken once, so the port must have finished loading.
    for (const SceneObject* slot : Need(LobbyCameraController::Instance(), "the port").DefendShipSlotList)
        count += std::ssize(slot->GetComponentsInChildren<ShipConfig>(Inactive::Skip));
    if (count != say.Whole(0)) throw std::runtime_error(fmt::format("there are {}", count));
}

// Checks once without waiting, so a ship that is still loading counts as none.
void ExpectShipOnStage(const Arguments&) {
    if (ShipStage().ShipRoot->GetComponentsInChildren<ShipConfig>(Inactive::Skip).empty())
        throw std::runtime_error("there is none");
}

void ReceiveShips(const Arguments& say) {
    CommonItemList ships;
    // "105,204" becomes two items. All are made before the presentation starts, so if one kind is
    // unknown or not a number, none is shown.
    for (const std::string& kind : SplitOutsideQuotes(say[0], ',')) ships.push_back(NewShipOfKind(std::stoi(kind)));
    ShipPresentation::Show(std::move(ships), false);
}

// Works in a chain: the scene is loaded first, then the ship into it, and then the waves are
// fitted to that ship. LeaveShipStage reverses the changes to the layer and the interaction.
void PutShipOnStage(const std::shared_ptr<ShipItemData>& ship) {
    // Hides the normal windows, which would otherwise cover the stage and catch the touches meant
    // for its camera.
    UILayerManager::Instance().SetLayerVisible(UILayerOrder::DEFAULT, false);
    ShipStage().EnableInteraction = true;
    // Runs once the loader has the ship, for the waves are scaled to it. A scene without an
    // adjuster keeps its waves as they are.
    const auto fitWaves = [](LobbyShipLoader& loader) {
        if (auto* wave = NationWaveAdjuster::Instance()) wave->UpdateScale(loader);
    };
    // Captures by value, because it may be called after PutShipOnStage has returned; its copy of
    // the shared pointer keeps the ship alive until then.
    const auto loadShip = [=](AdditiveSceneLoadTask&) { LobbyShips().LoadShip(ship, Unguarded(fitWaves)); };
    LobbyShips().LoadShipNationScene(0, Unguarded(loadShip));
}

// Describes a ship that no player owns. In contrast to NewShipOfKind, the item is made from a
// protocol message, which can carry a skin and a flag.
void ShowDressedShip(const Arguments& say) {
    auto info = std::make_shared<protocol::ShipInfo>();
    // There is no owned ship whose id could be used, so the kind serves as both: for ship 104, id
    // and cfg_id are 104.
    info->set_id(say.Whole(0));
    info->set_cfg_id(say.Whole(0));
    info->set_lv(1);
    // The rank is not a free choice but comes from the table, and an unknown kind fails here,
    // before the stage is changed.
    info->set_rank(Need(ship_info_raw::GetData(say.Whole(0)), "such ship").rank);
    info->set_skin_cfg_id(say.Whole(1));
    info->add_flags(say.Whole(2));
    PutShipOnStage(std::make_shared<ShipItemData>(info));
}

// Undoes PutShipOnStage. If there is no stage, the first line fails before anything has changed.
void LeaveShipStage(const Arguments&) {
    ShipStage().EnableInteraction = false;
    // The ships are collected while their scene is still loaded, before the next line unloads it.
    LobbyShips().Collect();
    AdditiveSceneManager::Instance().UnloadCurrentScene(true, true);
    // Without this, the windows hidden by PutShipOnStage would stay invisible, and the script
    // could not go on with them.
    UILayerManager::Instance().SetLayerVisible(UILayerOrder::DEFAULT, true);
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("quality TIER", ChooseQuality);
    commands.Add("expect COUNT ships in the port", ExpectShipsInPort);
    commands.Add("expect a ship on the stage", ExpectShipOnStage);
    commands.Add("receive ships KINDS", ReceiveShips);
    commands.Add("show ship KIND", [](const Arguments& say) { PutShipOnStage(NewShipOfKind(say.Whole(0))); });
    commands.Add("show ship KIND in skin SKIN with flag FLAG", ShowDressedShip);
    // Measures the turn of the object that owns the stage's controller, at this moment; a camera
    // still moving may give a passing value.
    commands.Add("expect the ship seen from LEAST to MOST",
                 [](const Arguments& say) { ExpectWithin(ShipStage().Owner().EulerAngles().y, say); });
    // Reads the main camera, whichever that is, so it does not need the stage.
    commands.Add("expect a view of LEAST to MOST",
                 [](const Arguments& say) { ExpectWithin(Need(Camera::Main(), "a camera").fieldOfView, say); });
    commands.Add("leave the stage", LeaveShipStage);
}
