// An offer in the recharge shop: a row of the shop, or a bundle of an activity.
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
    std::optional<protocol::RechargeShopItemInfo> RechargeShopItemInfo;  // std::nullopt if it was never bought
    bool IsUnlock = true;
    bool rechargeEvent = false;  // whether a purchase gives points in the event for money spent

    ActivityService::BundleConfig bundleConfig;
    Ref<ActivityInfo> bundleActivity;
    std::optional<protocol::RechargeBundleItemInfo> bundleData;

    // --- Derived from the above
    std::string Icon;  // URL
    CommonItemList Goods;
    std::shared_ptr<UniversalItemData> ConsumeItem;  // null unless the offer is paid with an item
    int64_t NextAvaBuyTime = 0;                      // UTC seconds; 0 if it is available now
    int BoughtTimes = 0, ExtraRewardTimes = 0;       // in the current period

    void Init();
    void RefreshBoughtTimes();

    bool IsBundle() const { return bundleConfig != nullptr; }
    int Id() const;
    int IapId() const;
    int LimitTimes() const;
    int Tag() const;              // 0: none, 1: hot, 2: best
    bool IsSoldOut() const;       // whether the offer will never be available again
    bool IsOver() const;          // whether the event that sells the offer has ended
    bool HasExtraReward() const;  // whether the next purchase has an extra reward
    bool IsFree() const { return IapId() == 0 && !ConsumeItem; }
    bool HasDeliveries() const;  // whether buying this offer puts items into the temporary bag
};

using RechargeShopItemModels = std::vector<std::shared_ptr<RechargeShopItemModel>>;
