#include "config/ship_rank_info_raw.h"

#include <algorithm>

#include "base/log.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"

ship_rank_info_raw* ship_rank_info_raw::GetDataByRankLevel(int rankLevel) {
    return GetData(std::min(rankLevel, SystemConfig::MaximumRankLevel));
}

std::shared_ptr<UniversalItemData> ship_rank_info_raw::GetCostItem(const ShipItemData* ship) {
    const ship_rank_info_raw& row = Need(GetData(ship ? ship->LevelRankAttribute().Rank() : 1), "ship rank");
    return std::make_shared<UniversalItemData>(row.rankup_item_consume, ship ? row.rankup_item_number : 0);
}
