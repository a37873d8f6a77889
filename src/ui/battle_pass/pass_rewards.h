// Sums up the rewards of a pass's levels, to advertise the pass and its levels.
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
RewardSums PaidRewards(const BattlePassActivityModel& pass, int levels);                 // of the first `levels` levels
RewardSums AllRewards(const BattlePassActivityModel& pass, int firstLevel, int levels);  // stops at the last level
RewardSums ExtraRewards(const BattlePassActivityModel& pass);                            // of the advanced pass

CommonItemList ItemsOf(const RewardSums& sums);
