// Limits which of the player's ships may enter a level.
#pragma once

#include "config/battle_level_ship_limitation_columns.h"

struct battle_level_ship_limitation_raw
    : Record<battle_level_ship_limitation_raw, battle_level_ship_limitation_columns> {
    battle_level_ship_limitation_raw() = default;
    explicit battle_level_ship_limitation_raw(int nationLimitation) { nation = {nationLimitation}; }
};
