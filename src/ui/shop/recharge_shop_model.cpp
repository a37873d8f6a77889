/*
 * Turns a shop row or an activity bundle, together with the player's purchase record, into the
 * values that the shop page and the confirm windows show. The owner fills in the source fields and
 * then calls Init, which derives the goods, icon, price item and counters. RefreshBoughtTimes can
 * be called again later to start a row's count over when its period ends. The getters read from
 * bundleConfig if it is set and otherwise from RechargeShopRaw.
 */
#include "ui/shop/recharge_shop_model.h"

#include "framework/assets/asset_paths.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "items/item_kinds.h"
#include "items/recharge_bundle.h"
#include "rules/recharge_limits.h"
#include "services/shop/recharge_service.h"

namespace {

constexpr uint32_t kExtraEveryDay = 2;  // value of the field added_reward_type

template <class List>
void AppendGoods(CommonItemList& goods, const List& list) {
    for (const auto& one : list)
        if (auto item = CommonItemData::CreateCommonItemData(static_cast<int>(one.goods_id()),
                                                             static_cast<int>(one.goods_num())))
            goods.push_back(std::move(item));
}

}  // namespace

int RechargeShopItemModel::Id() const {
    return static_cast<int>(IsBundle() ? bundleConfig->activity_id() : RechargeShopRaw.id());
}

int RechargeShopItemModel::IapId() const {
    return static_cast<int>(IsBundle() ? bundleConfig->iap_id() : RechargeShopRaw.iap_id());
}

int RechargeShopItemModel::LimitTimes() const {
    return static_cast<int>(IsBundle() ? bundleConfig->limit_times() : RechargeShopRaw.limit_times());
}

int RechargeShopItemModel::Tag() const {
    // A configured tag of 5 becomes 2, the highest value that Tag promises.
    return static_cast<int>(std::min(IsBundle() ? bundleConfig->tag() : RechargeShopRaw.tag(), 2u));
}

bool RechargeShopItemModel::IsSoldOut() const {
    // A limit of 0 means no limit. An offer at its limit with NextAvaBuyTime still ahead is
    // waiting, not sold out.
    return LimitTimes() != 0 && BoughtTimes >= LimitTimes() && NextAvaBuyTime <= ServerNow();
}

bool RechargeShopItemModel::IsOver() const {
    if (IsBundle()) return !bundleActivity || !bundleActivity->IsActive();
    return RechargeShopRaw.shop_type() == protocol::RstColorGacha &&
           Service<ActivityService>().GetValidActivityInfos(protocol::AtColorGacha).empty();
}

bool RechargeShopItemModel::HasExtraReward() const {
    return RechargeShopRaw.added_reward_type() != 0 &&
           ExtraRewardTimes < static_cast<int>(RechargeShopRaw.added_reward_times());
}

bool RechargeShopItemModel::HasDeliveries() const {
    return IsBundle() ? !bundleConfig->goods_in_temp_bag().empty()
                      : !RechargeShopRaw.goods_in_temp_bag().empty() || HasExtraReward();
}

void RechargeShopItemModel::Init() {
    Goods.clear();
    if (IsBundle()) {
        Icon = bundleConfig->icon();
        Goods = RechargeBundle(*bundleConfig).Rewards;
        return RefreshBoughtTimes();
    }
    const protocol::RechargeShopRaw& row = RechargeShopRaw;
    if (row.consume_item_id() != 0)
        ConsumeItem = std::make_shared<UniversalItemData>(row.consume_item_id(), row.consume_item_num());
    ExtraRewardTimes = 0;
    if (const auto& record = RechargeShopItemInfo) {
        BoughtTimes = static_cast<int>(record->bought_times());
        NextAvaBuyTime = RechargeService::GetRechargeShopNextAvaBuyTime(row, *record);
        const bool isNewDay = TimeManager::Instance().ElapsedDaysBySec(record->last_bought_time(), 0) >= 1;
        // The daily kind of extra reward forgets its count once a day has passed since the last
        // purchase: a recorded 1 is then ignored and the count stays 0.
        if (row.added_reward_type() != kExtraEveryDay || !isNewDay)
            ExtraRewardTimes = static_cast<int>(record->extra_reward_times());
    }
    // Must come before HasExtraReward below, since it may set ExtraRewardTimes back to 0 and so
    // bring the extra goods back into Goods.
    RefreshBoughtTimes();
    const bool isAddress = row.icon().starts_with("http://") || row.icon().starts_with("https://");
    Icon = isAddress ? row.icon() : GlobalDefine::UI_RECHARGE_ICON_PATH + row.icon();
    AppendGoods(Goods, row.goods());
    AppendGoods(Goods, row.goods_in_temp_bag());
    if (HasExtraReward()) AppendGoods(Goods, row.added_goods_in_temp_bag());
}

void RechargeShopItemModel::RefreshBoughtTimes() {
    if (IsBundle()) {
        BoughtTimes = bundleData ? static_cast<int>(bundleData->bought_times()) : 0;
        return;
    }
    const int zone = TimeManager::Instance().TimeZone();
    // Resets only the model's counters and leaves the record as it is, so repeating the call gives
    // the same counts.
    if (!RechargeShopItemInfo || !IsCountOver(RechargeShopRaw, *RechargeShopItemInfo, ServerNow(), zone)) return;
    if (IsUsedUp(RechargeShopRaw, *RechargeShopItemInfo)) ExtraRewardTimes = 0;
    BoughtTimes = 0;
}
