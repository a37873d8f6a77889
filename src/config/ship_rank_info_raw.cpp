#include "config/ship_rank_info_raw.h"

#include <algorithm>

#include "config/system_config.h"

ship_rank_info_raw* ship_rank_info_raw::GetDataByRankLevel(int rankLevel) {
    return GetData(std::min(rankLevel, SystemConfig::MaximumRankLevel));
}
