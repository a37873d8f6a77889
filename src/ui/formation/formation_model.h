// Data of a formation screen: the level's conditions, both teams' slots, and the available ships.
#pragma once

#include <functional>
#include <optional>

#include "config/battle_level_ship_limitation_raw.h"
#include "items/battle_team.h"
#include "protocol/battle/battle_settings.pb.h"
#include "services/battle/multi_battle_service.h"

class UniversalItemData;

using FormationSlots = std::vector<FormationSlotModel>;

struct FormationShipItemModel {
    enum class StateType { EnableSelect, DisableSelect, InSideFormation, Dead };

    std::shared_ptr<ShipItemData> Ship;
    StateType State = StateType::EnableSelect;
};

struct BattleFormationViewModel {
    // --- The level
    protocol::BattleModeType BattleModeType = protocol::BattleModeNone;
    int SpecialActionSubType = 0;
    int LevelId = 0;
    MultiBattleService::Level LevelRawData;
    std::shared_ptr<UniversalItemData> NeedRes;  // null if the battle is free
    int PlayerFormationMaxNum = 0;
    std::string FormationSaveConfigKey;       // key of the saved team in the player's custom data
    std::vector<int32_t> ShowEnemyFormation;  // ids in battle_npc; if empty, the level's last wave is shown
    int StarNum = 0;                          // stars that the player has won in this level
    bool CanUseMultiBattle = false, CanUseSuperRaid = false;
    Callback<void(const BattleFormationViewModel&)> OnStartBattleClick;

    std::optional<battle_level_ship_limitation_raw> ShipLimitation;
    bool HasShipLimitation() const { return ShipLimitation.has_value(); }
    void SetShipLimitation(int nation) { ShipLimitation.emplace(nation); }
    void SetShipLimitation(const battle_level_ship_limitation_raw& row) { ShipLimitation = row; }
    std::function<bool(const ShipItemData&)> IsShipAdmitted;  // may be null

    // --- The ships
    std::shared_ptr<protocol::FormationSerialization> Formation;  // the saved team; null until loaded
    FormationSlots PlayerFormationSlotModels, EnemyFormationSlotModels;
    // The ships that the level allows, and those that it excludes.
    std::vector<FormationShipItemModel> AvailableShipItemModels, DisabledShipItemModels;

    BattleTeam GetTeamInfo() const { return TeamOfSlots(PlayerFormationSlotModels); }
};
