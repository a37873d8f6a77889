// What the levels of a pass bring, summed up for who thinks of buying some.
#pragma once

#include <tsl/ordered_map.h>

#include "items/item_list.h"

struct BattlePassActivityModel;

namespace protocol {
class BattlePassActivityInfoRewardRaw;
}

using RewardSums = tsl::ordered_map<int, int>;  // amounts by item

void AddPaidReward(RewardSums& sums, const protocol::BattlePassActivityInfoRewardRaw& level);
void AddFreeReward(RewardSums& sums, const protocol::BattlePassActivityInfoRewardRaw& level);
RewardSums PaidRewards(const BattlePassActivityModel& pass, int levels);                 // of the first so many
RewardSums AllRewards(const BattlePassActivityModel& pass, int firstLevel, int levels);  // fewer at the end
RewardSums ExtraRewards(const BattlePassActivityModel& pass);                            // of the advanced pass

CommonItemList ItemsOf(const RewardSums& sums);
