#include "config/ship_levelup_raw.h"

ship_levelup_raw* ship_levelup_raw::GetData(int rank, int level) {
    return GetFirstDataIf([&](const auto& row) { return row.rank == rank && row.ship_level == level; });
}

int ship_levelup_raw::GetTotalExp() {
    if (mTotalExp == 0)
        for (const ship_levelup_raw* row : GetDataList())
            if (row->rank == rank && row->ship_level <= ship_level) mTotalExp += row->exp;
    return mTotalExp;
}

ship_levelup_raw* ship_levelup_raw::FindMaxLevelDataInRank(int rank, int totalExp) {
    ship_levelup_raw* highest = nullptr;
    for (ship_levelup_raw* row : GetDataList())
        if (row->rank == rank && row->GetTotalExp() < totalExp &&
            (!highest || row->GetTotalExp() >= highest->GetTotalExp()))
            highest = row;
    return highest;
}
