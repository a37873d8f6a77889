// What the levels of a blessing cost, and what it costs to take another.
#pragma once

#include <memory>

class ShipItemData;
class UniversalItemData;
struct ship_blessing_info_raw;

// Either kind of fragment will do, in place of a ship of the same kind.
struct BlessingFragments {
    int commonItemId = 0;  // for all ships of her rarity
    int boundItemId = 0;   // for her kind alone
    int perLevel = 0;      // 0 for a rarity that takes no fragments
};

BlessingFragments BlessingFragmentsFor(const ShipItemData& ship);

// Null when it is free, as her first choice always is.
std::shared_ptr<UniversalItemData> PriceOfBlessingChange(const ShipItemData& ship, const ship_blessing_info_raw& to);
