// What a fleet gets for the points of a siege. The operators publish such rows, too.
#pragma once

#include <optional>

#include "config/fleet_pvp_point_reward_columns.h"
#include "config/item_list.h"

struct fleet_pvp_point_reward_raw : Record<fleet_pvp_point_reward_raw, fleet_pvp_point_reward_columns> {
    const CommonItemList& RewardList() {
        if (!mRewardList) mRewardList = ParseItemList(reward);
        return *mRewardList;
    }

private:
    std::optional<CommonItemList> mRewardList;
};
