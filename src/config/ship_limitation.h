// Restricts ships by nation, type, rarity, colour and tag. An empty list allows all.
#pragma once

#include <algorithm>
#include <vector>

#include "config/ship_info_raw.h"

inline bool Admits(const std::vector<int32_t>& values, int value) {
    return values.empty() || std::ranges::count(values, value) > 0;
}

template <class Limitation>
bool AdmitsShip(const Limitation& limitation, const ship_info_raw& ship) {
    return Admits(limitation.nation, ship.nation) && Admits(limitation.ship_type, ship.ship_type) &&
           Admits(limitation.rarity, ship.rarity) && Admits(limitation.color, ship.color_type) &&
           Admits(limitation.tag, ship.tag);
}
