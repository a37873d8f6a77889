// What a page of the recharge shop sells: a row of the shop, or a bundle of an activity.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "items/item_list.h"
#include "protocol/operator_data/recharge_shop_config.pb.h"
#include "protocol/shop/recharge.pb.h"
#include "services/activities/activity_service.h"

struct RechargeShopItemModel {
    protocol::RechargeShopRaw RechargeShopRaw;                           // empty for a bundle
    std::optional<protocol::RechargeShopItemInfo> RechargeShopItemInfo;  // nothing for a row that he never bought
    bool IsUnlock = true;
    bool rechargeEvent = false;  // it earns points of an event

    ActivityService::BundleConfig bundleConfig;
    Ref<ActivityInfo> bundleActivity;
    std::optional<protocol::RechargeBundleItemInfo> bundleData;

    // --- What follows from these
    std::string Icon;  // an address
    CommonItemList Goods;
    std::shared_ptr<UniversalItemData> ConsumeItem;  // null when it is not paid with an item
    int64_t NextAvaBuyTime = 0;                      // 0: it is not held back
    int BoughtTimes = 0, ExtraRewardTimes = 0;       // in this period

    void Init();
    void RefreshBoughtTimes();

    bool IsBundle() const { return bundleConfig != nullptr; }
    int Id() const;
    int IapId() const;
    int LimitTimes() const;
    int Tag() const;              // 0: none, 1: hot, 2: best
    bool IsSoldOut() const;       // for good
    bool IsOver() const;          // the event for which it is sold
    bool HasExtraReward() const;  // this purchase brings it
    bool IsFree() const { return IapId() == 0 && !ConsumeItem; }
    bool HasDeliveries() const;  // some of it goes to the temporary bag
};

using RechargeShopItemModels = std::vector<std::shared_ptr<RechargeShopItemModel>>;
