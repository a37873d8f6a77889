/*
 * Checks a flag's slot first, then its one ship or else the nation, type and colour limits, which
 * must all admit the ship.
 */
#include "rules/ship_flags.h"

#include "config/ship_flag_raw.h"
#include "config/ship_limitation.h"

bool FlagFits(const ship_flag_raw& flag, const ship_info_raw& ship, int slot) {
    if (!Admits(flag.hang_point, slot + 1)) return false;
    if (flag.ship_limit > 0) return flag.ship_limit == ship.id;
    return Admits(flag.nation_limit, ship.nation) && Admits(flag.type_limit, ship.ship_type) &&
           Admits(flag.color_limit, ship.color_type);
}
