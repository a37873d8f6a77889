// The player's settings for series of battles, stored on the device for each battle mode.
#pragma once

#include <cstdint>

#include "protocol/battle/battle_settings.pb.h"
#include "protocol/battle/battle_team.pb.h"

// Returns the fallback if no readable settings are stored.
protocol::MultiBattleSettingSerialization LoadMultiBattleSettings(
    uint64_t playerId, protocol::BattleModeType battleModeType,
    const protocol::MultiBattleSettingSerialization& fallback = {});

void SaveMultiBattleSettings(uint64_t playerId, protocol::BattleModeType battleModeType,
                             const protocol::MultiBattleSettingSerialization& settings);
