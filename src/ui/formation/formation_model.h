// What a formation screen works on: the level's terms, which the mode's window fills in, the slots of both sides, and
// the ships to choose from.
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
    std::shared_ptr<UniversalItemData> NeedRes;  // for one battle; null when it is free
    int PlayerFormationMaxNum = 0;
    std::string FormationSaveConfigKey;       // of the player's custom data
    std::vector<int32_t> ShowEnemyFormation;  // rows of battle_npc; without any, the last wave is shown
    int StarNum = 0;                          // that he has won there
    bool CanUseMultiBattle = false, CanUseSuperRaid = false;
    Callback<void(const BattleFormationViewModel&)> OnStartBattleClick;

    std::optional<battle_level_ship_limitation_raw> ShipLimitation;
    bool HasShipLimitation() const { return ShipLimitation.has_value(); }
    void SetShipLimitation(int nation) { ShipLimitation.emplace(nation); }
    void SetShipLimitation(const battle_level_ship_limitation_raw& row) { ShipLimitation = row; }
    std::function<bool(const ShipItemData&)> IsShipAdmitted;  // what a mode asks for beside that; may be null

    // --- The ships
    std::shared_ptr<protocol::FormationSerialization> Formation;  // as it is saved; null until it has come
    FormationSlots PlayerFormationSlotModels, EnemyFormationSlotModels;
    std::vector<FormationShipItemModel> AvailableShipItemModels, DisabledShipItemModels;  // the level bars the latter

    BattleTeam GetTeamInfo() const { return TeamOfSlots(PlayerFormationSlotModels); }
};
