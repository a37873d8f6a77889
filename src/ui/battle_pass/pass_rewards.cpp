/*
 * Collects rewards in maps from item id to amount, so that an item granted by several levels ends
 * up as one entry. The map keeps the order in which ids were first added, and ItemsOf creates the
 * items in that order.
 */
#include "ui/battle_pass/pass_rewards.h"

#include "items/common_item_data.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/battle_pass/battle_pass_service.h"

namespace {

void Add(RewardSums& sums, uint32_t item, uint32_t count) {
    // An id of 0 marks an unused slot and adds nothing. An id seen for the first time starts from
    // 0.
    if (item != 0) sums[static_cast<int>(item)] += static_cast<int>(count);
}

}  // namespace

void AddPaidReward(RewardSums& sums, const protocol::BattlePassActivityInfoRewardRaw& level) {
    Add(sums, level.paid_item1_id(), level.paid_item1_num());
    Add(sums, level.paid_item2_id(), level.paid_item2_num());
}

void AddFreeReward(RewardSums& sums, const protocol::BattlePassActivityInfoRewardRaw& level) {
    Add(sums, level.free_item_id(), level.free_item_num());
}

RewardSums PaidRewards(const BattlePassActivityModel& pass, int levels) {
    RewardSums sums;
    for (int i = 0; i < std::min(levels, pass.Levels().size()); ++i) AddPaidReward(sums, pass.Levels()[i]);
    return sums;
}

RewardSums AllRewards(const BattlePassActivityModel& pass, int firstLevel, int levels) {
    RewardSums sums;
    // `firstLevel` is a zero-based index. With 10 and 5 the loop covers indexes 10 to 14, or just
    // 10 and 11 if the pass has 12 levels.
    for (int i = firstLevel; i < std::min(firstLevel + levels, pass.Levels().size()); ++i) {
        AddFreeReward(sums, pass.Levels()[i]);
        AddPaidReward(sums, pass.Levels()[i]);
    }
    return sums;
}

RewardSums ExtraRewards(const BattlePassActivityModel& pass) {
    RewardSums sums;
    // The config list alternates ids and amounts: 7, 2, 9, 1 means two of item 7 and one of item
    // 9. The bound i + 1 skips a last id that has no amount.
    if (pass.config)
        for (int i = 0; i + 1 < pass.config->vip_extra_reward_size(); i += 2)
            Add(sums, pass.config->vip_extra_reward(i), pass.config->vip_extra_reward(i + 1));
    return sums;
}

CommonItemList ItemsOf(const RewardSums& sums) {
    CommonItemList items;
    for (const auto& [id, count] : sums)
        if (auto item = CommonItemData::CreateCommonItemData(id, count)) items.push_back(std::move(item));
    return items;
}
