// Which ships may take part: of these nations, types, rarities, colours and tags. An empty list admits all.
#pragma once

#include <algorithm>
#include <vector>

#include "config/ship_info_raw.h"

// Limitation is a row, or anything else, that has the five lists.
template <class Limitation>
bool AdmitsShip(const Limitation& limitation, const ship_info_raw& ship) {
    const auto admits = [](const std::vector<int32_t>& values, int value) {
        return values.empty() || std::ranges::count(values, value) > 0;
    };
    return admits(limitation.nation, ship.nation) && admits(limitation.ship_type, ship.ship_type) &&
           admits(limitation.rarity, ship.rarity) && admits(limitation.color, ship.color_type) &&
           admits(limitation.tag, ship.tag);
}
