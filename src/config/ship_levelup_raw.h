// The levels of a ship within each rank: requirements, costs and rewards.
#pragma once

#include "config/ship_levelup_columns.h"

struct ship_levelup_raw : Record<ship_levelup_raw, ship_levelup_columns> {
    using Record::GetData;
    static ship_levelup_raw* GetData(int rank, int level);

    // Experience from the start of the rank up to this level.
    int GetTotalExp();

    // Returns the highest level that needs less than totalExp, or null.
    static ship_levelup_raw* FindMaxLevelDataInRank(int rank, int totalExp);

private:
    int mTotalExp = 0;
};
