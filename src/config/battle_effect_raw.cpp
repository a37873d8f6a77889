#include "config/battle_effect_raw.h"

#include "config/ship_limitation.h"

bool battle_effect_raw::IsAvailableOnShip(const ship_info_raw& ship, bool isOfPlayer) const {
    if (effect_target == (isOfPlayer ? 2 : 1)) return false;  // 1: only the player's ships, 2: only the enemy's
    return Admits(target_ship_nation, ship.nation) && Admits(target_ship_type, ship.ship_type) &&
           Admits(target_ship_color, ship.color_type);
}
