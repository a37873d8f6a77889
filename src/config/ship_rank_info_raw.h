// The ranks of ships: how far a level can go, and what the next rank costs.
#pragma once

#include <memory>

#include "config/ship_rank_info_columns.h"

class ShipItemData;
class UniversalItemData;

struct ship_rank_info_raw : Record<ship_rank_info_raw, ship_rank_info_columns> {
    // Of the highest rank for all above it.
    static ship_rank_info_raw* GetDataByRankLevel(int rankLevel);

    // Without a ship, none of the first rank's item.
    static std::shared_ptr<UniversalItemData> GetCostItem(const ShipItemData* ship);
};
