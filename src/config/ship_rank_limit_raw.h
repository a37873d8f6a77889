// Maximum rank of ships of a rarity.
#pragma once

#include "config/ship_rank_limit_columns.h"

struct ship_rank_limit_raw : Record<ship_rank_limit_raw, ship_rank_limit_columns> {
    static const ship_rank_limit_raw* GetDataByRarity(int rarity) { return GetData(rarity); }
};
