// Player ranks, depending on the cups won in raids.
#pragma once

#include <string>

#include "config/attributes.h"
#include "config/raid_rank_info_columns.h"
#include "framework/assets/asset_paths.h"

struct raid_rank_info_raw : Record<raid_rank_info_raw, raid_rank_info_columns> {
    // Null below the first or above the last rank.
    static raid_rank_info_raw* GetDataByCupScore(int cupNum);
    static raid_rank_info_raw* GetNextDataByCupScore(int cupNum);

    static raid_rank_info_raw* GetTopRankInfoRaw();  // the rank with the largest search_range
    bool IsTopRank() const { return id == static_cast<int>(GetDataList().size()); }

    std::string RankIconUrl() const { return GlobalDefine::UI_RAID_RANK_ICON_PATH + rank_icon; }

    // Returns the bonus for all ships of the player, as a fraction.
    float GetAttrPercentBonus(EnumShipInfoAttr attrType) const;
};
