// How the attributes of ships grow with rank and level.
#pragma once

#include "config/ship_levelup_stat_columns.h"

struct ship_levelup_stat_raw : Record<ship_levelup_stat_raw, ship_levelup_stat_columns> {
    static void ForceInit();

    // A ship's attribute is its basic value times this. 0 for a rank that does not exist.
    static float GetLevelUpMultiplier(int rank, int level);

    static int MaximumRank();
    static inline int MaximumLevel = 0;  // of the highest rank
};
