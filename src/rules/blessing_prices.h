#pragma once

#include <memory>

class ShipItemData;
class UniversalItemData;
struct ship_blessing_info_raw;

// Fragments that can replace a ship of the same type.
struct BlessingFragments {
    int commonItemId = 0;  // fragments for all ships of this rarity
    int boundItemId = 0;   // fragments for this type of ship only
    int perLevel = 0;      // 0 if the rarity doesn't use fragments
};

BlessingFragments BlessingFragmentsFor(const ShipItemData& ship);

// Returns null if the change is free. Choosing the first blessing always is.
std::shared_ptr<UniversalItemData> PriceOfBlessingChange(const ShipItemData& ship, const ship_blessing_info_raw& to);
