// Growth of ship attributes with rank and level.
#pragma once

#include "config/ship_levelup_stat_columns.h"

struct ship_levelup_stat_raw : Record<ship_levelup_stat_raw, ship_levelup_stat_columns> {
    static void ForceInit();

    // Factor for a ship's basic attributes. 0 for an invalid rank.
    static float GetLevelUpMultiplier(int rank, int level);

    static int MaximumRank();
    static inline int MaximumLevel = 0;  // of the highest rank
};
