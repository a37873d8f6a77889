// Effects of a level on its battles: skills for every ship that meets the conditions.
#pragma once

#include "config/battle_effect_columns.h"

struct ship_info_raw;

struct battle_effect_raw : Record<battle_effect_raw, battle_effect_columns> {
    bool IsAvailableOnShip(const ship_info_raw& ship, bool isOfPlayer) const;
};
