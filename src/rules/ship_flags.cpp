#include "rules/ship_flags.h"

#include <algorithm>

#include "config/ship_flag_raw.h"
#include "config/ship_info_raw.h"

bool FlagFits(const ship_flag_raw& flag, const ship_info_raw& ship, int slot) {
    const auto allows = [](const std::vector<int>& limit, int value) {
        return limit.empty() || std::ranges::count(limit, value) > 0;
    };
    if (!allows(flag.hang_point, slot + 1)) return false;
    if (flag.ship_limit > 0) return flag.ship_limit == ship.id;
    return allows(flag.nation_limit, ship.nation) && allows(flag.type_limit, ship.ship_type) &&
           allows(flag.color_limit, ship.color_type);
}
