#pragma once

#include <memory>

class ShipItemData;
class UniversalItemData;
struct ship_blessing_info_raw;

// Fragments that can replace a ship of the same type.
struct BlessingFragments {
    int commonItemId = 0;  // for all ships of the same rarity
    int boundItemId = 0;   // only for this type of ship
    int perLevel = 0;      // 0 if the rarity doesn't use fragments
};

BlessingFragments BlessingFragmentsFor(const ShipItemData& ship);

// Null if the change is free, as the first choice always is.
std::shared_ptr<UniversalItemData> PriceOfBlessingChange(const ShipItemData& ship, const ship_blessing_info_raw& to);
