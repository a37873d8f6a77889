#include "config/raid_rank_info_raw.h"

#include "config/change_attributes_raw.h"

raid_rank_info_raw* raid_rank_info_raw::GetDataByCupScore(int cupNum) {
    raid_rank_info_raw* reached = nullptr;
    for (raid_rank_info_raw* rank : GetDataList())
        if (rank->cup_num <= cupNum) reached = rank;
    return reached;
}

raid_rank_info_raw* raid_rank_info_raw::GetNextDataByCupScore(int cupNum) {
    return GetFirstDataIf([&](const auto& rank) { return rank.cup_num > cupNum; });
}

raid_rank_info_raw* raid_rank_info_raw::GetTopRankInfoRaw() {
    raid_rank_info_raw* top = nullptr;
    for (raid_rank_info_raw* rank : GetDataList())
        if (!top || rank->search_range >= top->search_range) top = rank;
    return top;
}

float raid_rank_info_raw::GetAttrPercentBonus(EnumShipInfoAttr attrType) const {
    float bonus = 0;
    for (const int id : rank_bonuses)
        if (const auto* change = change_attributes_raw::GetData(id);
            change && change->IsPercentValue() && change->ShipAttrType() == attrType)
            bonus = change->value;
    return bonus;
}
