// How far the player has come in the special actions, and the battle that he began last.
#pragma once

#include <unordered_map>
#include <vector>

#include "protocol/battle/battle_team.pb.h"
#include "protocol/battle/special_action.pb.h"

struct special_action_level_raw;

// TODO(SpecialActionService): it makes one at each login and fills the maps; a battle's start sets level and team.
struct SpecialActionServiceData {
    // Both by action_cfg_id
    std::unordered_map<int, protocol::SpecialActionInfo> ActionInfos;
    std::unordered_map<int, protocol::TempSpecialActionInfo> TempSpecialActionInfos;  // those he has opened

    special_action_level_raw* CurrentBattleLevel = nullptr;
    std::vector<protocol::BattleTeamInfo> CurrentTeam;
};
