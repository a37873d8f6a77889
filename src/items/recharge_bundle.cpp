/*
 * Converts the server's configuration of a bundle into reward lists, and answers from the same
 * configuration whether an id belongs to it and how often it pays out.
 */
#include "items/recharge_bundle.h"

#include <algorithm>

RechargeBundle::RechargeBundle(const protocol::RechargeBundleShopActivityConfig& config)
    : GoodsItems(::GoodsItems(config.goods(), config.goods_in_temp_bag())) {
    const auto rewards = [](const auto& row) { return GoodsRewards(row.goods(), row.goods_in_temp_bag()); };
    // GoodsItems is already filled by the initializer list, so both lists have the same order and
    // length.
    for (const ActivityGoodsItem& goods : GoodsItems) Rewards.push_back(goods.Item);
    for (const auto& day : config.sacred_dailys())
        DailyProgressConfigs.push_back({static_cast<int>(day.progress()), rewards(day)});
    for (const auto& level : config.sacred_levels())
        LevelProgressConfigs.push_back({static_cast<int>(level.progress()), rewards(level)});
    for (const auto& slot : config.customized_items())
        PersonBundlesConfigs.push_back({static_cast<int>(slot.customized_sort()), rewards(slot)});
}

bool IsSoldIn(const protocol::RechargeBundleShopActivityConfig& config, uint32_t id) {
    const auto has = [id](const auto& parts) {
        return std::ranges::any_of(parts, [id](const auto& part) { return part.id() == id; });
    };
    return config.activity_id() == id || has(config.sub_bundle()) || has(config.combo_bundle());
}

// Daily rewards take precedence over level rewards. Days 1, 3 and 7 give 7, the highest day and
// not the number of rows; without days, five level rows give 5.
int MaxProgress(const protocol::RechargeBundleShopActivityConfig& config) {
    int last = 0;
    for (const auto& day : config.sacred_dailys()) last = std::max(last, static_cast<int>(day.progress()));
    return last > 0 ? last : config.sacred_levels_size();
}

bool IsSoldAnew(const protocol::RechargeBundleShopActivityConfig& config) { return MaxProgress(config) == 0; }
