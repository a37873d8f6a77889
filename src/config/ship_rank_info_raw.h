// The ranks of ships: maximum level, and cost of the next rank.
#pragma once

#include "config/ship_rank_info_columns.h"

struct ship_rank_info_raw : Record<ship_rank_info_raw, ship_rank_info_columns> {
    // Returns the row of the highest rank if rankLevel is above it.
    static ship_rank_info_raw* GetDataByRankLevel(int rankLevel);
};
