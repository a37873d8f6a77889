#include "config/ship_levelup_raw.h"

#include "base/log.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"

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

std::shared_ptr<UniversalItemData> ship_levelup_raw::GetCostItem(const ShipItemData* ship) {
    const int rank = ship ? ship->LevelRankAttribute().Rank() : 1;
    const int level = ship ? ship->LevelRankAttribute().Level() : 1;
    const ship_levelup_raw& row = Need(GetData(rank, level), "ship level");
    return std::make_shared<UniversalItemData>(row.upgrade_need_item, row.upgrade_need_item_num);
}
