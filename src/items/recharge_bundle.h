// A bundle of the recharge shop: what the player gets at once, and what over the following days and levels.
#pragma once

#include "items/activity_goods.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"

struct RechargeBundle {
    struct ProgressConfig {
        int Progress;  // a day, or a level of the player
        CommonItemList Rewards;
    };
    struct PersonBundle {  // the player takes one of them
        int Sort;
        CommonItemList Rewards;
    };

    explicit RechargeBundle(const protocol::RechargeBundleShopActivityConfig& config);

    std::vector<ActivityGoodsItem> GoodsItems;
    CommonItemList Rewards;  // the same without their marks
    std::vector<ProgressConfig> DailyProgressConfigs;
    std::vector<ProgressConfig> LevelProgressConfigs;
    std::vector<PersonBundle> PersonBundlesConfigs;
};

// It is the bundle, or a part of it that is bought by itself.
bool IsSoldIn(const protocol::RechargeBundleShopActivityConfig& config, uint32_t id);

// How often the player can take something from a bundle that pays out by days or levels.
int MaxProgress(const protocol::RechargeBundleShopActivityConfig& config);

// Each round sells it anew. One that pays out by days or levels goes on for who has bought it.
bool IsSoldAnew(const protocol::RechargeBundleShopActivityConfig& config);
