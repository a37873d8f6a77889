#pragma once

#include <memory>

class ShipItemData;
class UniversalItemData;
struct ship_blessing_info_raw;

// Fragments that can be used up, instead of a ship of the same type, to raise a ship's blessing.
struct BlessingFragments {
    int commonItemId = 0;  // item id of the fragments for all ships of this rarity
    int boundItemId = 0;   // item id of the fragments for this type of ship only
    int perLevel = 0;      // number of fragments for one level; 0 if ships of this rarity can't use fragments
};

BlessingFragments BlessingFragmentsFor(const ShipItemData& ship);

// Returns null if the change is free. Choosing the first blessing always is.
std::shared_ptr<UniversalItemData> PriceOfBlessingChange(const ShipItemData& ship, const ship_blessing_info_raw& to);
