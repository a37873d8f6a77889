// Sums up the rewards of a pass's levels, to advertise purchases.
#pragma once

#include <tsl/ordered_map.h>

#include "items/item_list.h"

struct BattlePassActivityModel;

namespace protocol {
class BattlePassActivityInfoRewardRaw;
}

using RewardSums = tsl::ordered_map<int, int>;  // amounts by item id

void AddPaidReward(RewardSums& sums, const protocol::BattlePassActivityInfoRewardRaw& level);
void AddFreeReward(RewardSums& sums, const protocol::BattlePassActivityInfoRewardRaw& level);
// Rewards of the first `levels` levels for owners of the pass.
RewardSums PaidRewards(const BattlePassActivityModel& pass, int levels);
RewardSums AllRewards(const BattlePassActivityModel& pass, int firstLevel, int levels);  // free and paid rewards
RewardSums ExtraRewards(const BattlePassActivityModel& pass);  // rewards that only the advanced pass contains

CommonItemList ItemsOf(const RewardSums& sums);
