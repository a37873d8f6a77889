// The player's progress in the special actions.
#pragma once

#include <unordered_map>

#include "items/battle_team.h"
#include "protocol/battle/special_action_data.pb.h"

struct special_action_level_raw;

struct SpecialActionServiceData {
    // Progress by action_cfg_id.
    std::unordered_map<int, protocol::SpecialActionInfo> ActionInfos;
    std::unordered_map<int, protocol::TempSpecialActionInfo> TempSpecialActionInfos;  // unlocked for a limited time

    const special_action_level_raw* CurrentBattleLevel = nullptr;
    BattleTeam CurrentTeam;
};
