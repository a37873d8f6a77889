// What a player chose for fighting several battles in a row, kept on the device for each battle mode.
#pragma once

#include <cstdint>

#include "protocol/battle/battle_settings.pb.h"
#include "protocol/battle/battle_team.pb.h"

// The fallback, when nothing was saved or it cannot be read.
protocol::MultiBattleSettingSerialization LoadMultiBattleSettings(
    uint64_t playerId, protocol::BattleModeType battleModeType,
    const protocol::MultiBattleSettingSerialization& fallback = {});

void SaveMultiBattleSettings(uint64_t playerId, protocol::BattleModeType battleModeType,
                             const protocol::MultiBattleSettingSerialization& settings);
