// A bundle of the recharge shop, with immediate and later rewards.
#pragma once

#include "items/activity_goods.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"

struct RechargeBundle {
    struct ProgressConfig {
        int Progress;  // the day, or the player's level, at which the rewards are available
        CommonItemList Rewards;
    };
    struct PersonBundle {  // rewards of which the player selects one
        int Sort;
        CommonItemList Rewards;
    };

    explicit RechargeBundle(const protocol::RechargeBundleShopActivityConfig& config);

    std::vector<ActivityGoodsItem> GoodsItems;
    CommonItemList Rewards;  // the Item of each entry in GoodsItems
    std::vector<ProgressConfig> DailyProgressConfigs;
    std::vector<ProgressConfig> LevelProgressConfigs;
    std::vector<PersonBundle> PersonBundlesConfigs;
};

// Returns true for the id of the bundle, or of a part of it that is sold separately.
bool IsSoldIn(const protocol::RechargeBundleShopActivityConfig& config, uint32_t id);

// Returns how often the player can collect rewards from a bundle with daily or level rewards.
int MaxProgress(const protocol::RechargeBundleShopActivityConfig& config);

// Returns whether the player can buy the bundle again when its activity is repeated. False for bundles with daily or
// level rewards.
bool IsSoldAnew(const protocol::RechargeBundleShopActivityConfig& config);
