// The ranks of ships: how far a level can go, and what the next rank costs.
#pragma once

#include "config/ship_rank_info_columns.h"

struct ship_rank_info_raw : Record<ship_rank_info_raw, ship_rank_info_columns> {
    // Of the highest rank for all above it.
    static ship_rank_info_raw* GetDataByRankLevel(int rankLevel);
};
