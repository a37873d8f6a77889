// What raises the skills of ships, by the ship's rarity.
#pragma once

#include <memory>

#include "config/skill_uprade_consume_columns.h"

class ShipItemData;
class UniversalItemData;

struct skill_uprade_consume_raw : Record<skill_uprade_consume_raw, skill_uprade_consume_columns> {
    // The price of using this many skill books. It is nothing when no ship is chosen.
    static std::shared_ptr<UniversalItemData> GetCostItem(const ShipItemData* ship, int costCount);
};
