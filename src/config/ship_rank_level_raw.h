// Maximum level of ships for each rarity and rank.
#pragma once

#include "config/ship_rank_level_columns.h"

struct ship_rank_level_raw : Record<ship_rank_level_raw, ship_rank_level_columns> {
    using Record::GetData;
    static ship_rank_level_raw* GetData(int rarity, int rank) {
        return GetFirstDataIf([&](const auto& row) { return row.rarity == rarity && row.rank == rank; });
    }
};
