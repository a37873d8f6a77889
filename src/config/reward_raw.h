#pragma once

#include <algorithm>

#include "config/reward_columns.h"

struct reward_raw : Record<reward_raw, reward_columns> {
    static std::vector<reward_raw*> GetRewardList(int rewardId, bool needSortByIndex) {
        auto rewards = GetDataListIf([&](const auto& row) { return row.reward_id == rewardId; });
        if (needSortByIndex) std::ranges::stable_sort(rewards, {}, &reward_raw::idx);
        return rewards;
    }
};
