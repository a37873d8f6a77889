// Which of the player's ships a level admits.
#pragma once

#include "config/battle_level_ship_limitation_columns.h"

struct battle_level_ship_limitation_raw
    : Record<battle_level_ship_limitation_raw, battle_level_ship_limitation_columns> {
    battle_level_ship_limitation_raw() = default;
    // One that is no row of the table.
    explicit battle_level_ship_limitation_raw(int nationLimitation) { nation = {nationLimitation}; }
};
