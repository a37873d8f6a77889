// Goods of the shopping centre: purchases, claims, and offers triggered by events.
#include <algorithm>

#include "base/entries.h"
#include "config/pre_condition_raw.h"
#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "items/recharge_bundle.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/player/read_marks.pb.h"
#include "protocol/shop/recharge_awards.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "rules/recharge_limits.h"
#include "services/account/custom_data_service.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/player_waits.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

using protocol::RechargeBundleItemInfo;
using protocol::RechargeBundleShopActivityConfig;
using protocol::RechargeBundleShopActivityConfigs;
using protocol::RechargeShopItemInfo;

namespace {

constexpr char kRefusedPurchase[] = "LOC_IAP_ERROR_MSG";

// Replaces the whole combo record rather than merging it. Without a matching activity the data is
// dropped.
void StoreComboDetail(uint32_t activityId, const protocol::ActivityRechargeComboBundleDetail& detail) {
    if (ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(static_cast<int>(activityId)))
        *activity->record.mutable_activity_body()->mutable_activity_recharge_combo_bundle() = detail;
}

}  // namespace

// --- Requests

template <class Answer, class Request>
Task<> RechargeService::BuyBusily(Request request) {
    // The request is a parameter by value, so the coroutine owns it while it waits; the callers'
    // local variables are gone by then. The answer is not used here: its effects are in handlers
    // such as OnBuyRechargeShopItemAckMsg.
    co_await WhilePlayerWaits(Send<Answer>(request));
}

void RechargeService::SendBuyRechargeShopItemReqMsg(int shopItemId) {
    protocol::BuyRechargeShopItemReqMsg request;
    request.set_shop_item_id(shopItemId);
    BuyBusily<protocol::BuyRechargeShopItemAckMsg>(request);
}

void RechargeService::SendBuyRechargeBundleItemReqMsg(int bundleItemId) {
    protocol::BuyRechargeBundleItemReqMsg request;
    request.set_bundle_item_id(bundleItemId);
    BuyBusily<protocol::BuyRechargeBundleItemAckMsg>(request);
}

void RechargeService::SendClaimComboExtraRewardReqMsg(int activityId) {
    protocol::TakeActivityRechargeComboBundleExtraRewardReqMsg request;
    request.set_activity_id(activityId);
    BuyBusily<protocol::TakeActivityRechargeComboBundleExtraRewardAckMsg>(request);
}

// Unlike the purchases above, the claims and the choice below hand the pending reply to the
// caller, who decides whether and how to wait for it.
Reply<protocol::TakeRechargeBundleSacredDialyAwardAckMsg> RechargeService::SendTakeRechargeBundleSacredDailyAwardReqMsg(
    int bundleItemId) {
    protocol::TakeRechargeBundleSacredDialyAwardReqMsg request;
    request.set_bundle_item_id(bundleItemId);
    return Send<protocol::TakeRechargeBundleSacredDialyAwardAckMsg>(request);
}

Reply<protocol::TakeRechargeBundleSacredLevelAwardAckMsg> RechargeService::SendTakeRechargeBundleSacredLevelAwardReqMsg(
    int bundleItemId, int level) {
    protocol::TakeRechargeBundleSacredLevelAwardReqMsg request;
    request.set_bundle_item_id(bundleItemId);
    request.set_level(level);
    return Send<protocol::TakeRechargeBundleSacredLevelAwardAckMsg>(request);
}

Reply<protocol::ChooseBundlePersonalItemAckMsg> RechargeService::ChooseBundlePersonalItemReqMsg(
    int bundleId, const std::vector<int>& indices) {
    protocol::ChooseBundlePersonalItemReqMsg request;
    request.set_bundle_id(bundleId);
    // The order of the indices is kept, and an empty list sends none.
    for (const int index : indices) request.add_idx(index);
    return Send<protocol::ChooseBundlePersonalItemAckMsg>(request);
}

// --- Answers

void RechargeService::OnBuyRechargeShopItemAckMsg(const protocol::BuyRechargeShopItemAckMsg& answer) {
    TellRefusal(answer, kRefusedPurchase);
    // The record is stored before the event is raised, so listeners that look it up already see
    // the purchase. The event is raised after a refusal too, which means that they have to check
    // ret().
    if (answer.ret() == protocol::RcOk && answer.has_shop_item()) UpdateRechargeShopItemInfo(answer.shop_item());
    OnBuyRechargeShopItemAckMsgRsp.Raise(answer);
}

void RechargeService::OnBuyRechargeBundleItemAckMsg(const protocol::BuyRechargeBundleItemAckMsg& answer) {
    TellRefusal(answer, kRefusedPurchase);
    // Goes through the update method instead of storing directly, because the bundle's activity
    // has to follow the new record.
    if (answer.ret() == protocol::RcOk && answer.has_bundle_item()) UpdateRechargeBundleItemInfo(answer.bundle_item());
    OnBuyRechargeBundleItemAckMsgRsp.Raise(answer);
}

void RechargeService::OnDailyAward(const protocol::TakeRechargeBundleSacredDialyAwardAckMsg& answer) {
    if (RechargeBundleItemInfo* bundle = FindBundle(answer.bundle_item_id());
        bundle && answer.ret() == protocol::RcOk) {
        // The time of the claim is the server clock at the arrival of the answer.
        // IsRechargeBundleClaimed measures from it whether another day's reward is due, and
        // compares the stored day with the last entry of the config.
        bundle->mutable_sacred_daily_detail_info()->set_last_taked_time(static_cast<uint32_t>(ServerNow()));
        bundle->mutable_sacred_daily_detail_info()->set_last_taked_progress(answer.day());
    }
    OnTakeRechargeBundleSacredDailyAwardAckMsgRsp.Raise(answer);
}

void RechargeService::OnLevelAward(const protocol::TakeRechargeBundleSacredLevelAwardAckMsg& answer) {
    // Levels are collected, not replaced, because IsRechargeBundleClaimed looks for each step's
    // level in this list. An answer for an unknown bundle changes nothing but still reaches the
    // listeners.
    if (RechargeBundleItemInfo* bundle = FindBundle(answer.bundle_item_id()); bundle && answer.ret() == protocol::RcOk)
        bundle->mutable_sacred_level_detail_info()->add_last_taked_progresses(answer.level());
    OnTakeRechargeBundleSacredLevelAwardAckMsgRsp.Raise(answer);
}

void RechargeService::OnUpdateMonthCardInfoNtfMsg(const protocol::UpdateMonthCardInfoNtfMsg& notice) {
    UpdateRechargeRaidCardInfo(notice.info());
}

void RechargeService::OnComboExtraReward(const protocol::TakeActivityRechargeComboBundleExtraRewardAckMsg& answer) {
    TellRefusal(answer);
    if (answer.ret() == protocol::RcOk && answer.has_activity_recharge_combo_bundle())
        StoreComboDetail(answer.activity_id(), answer.activity_recharge_combo_bundle());
    OnTakeActivityRechargeComboBundleExtraRewardAckMsgRsp.Raise(answer);
}

void RechargeService::OnComboBundle(const protocol::UpdateActivityRechargeComboBundleNtfMsg& notice) {
    StoreComboDetail(notice.activity_id(), notice.activity_recharge_combo_bundle());
    OnUpdateActivityRechargeComboBundleNtfMsgRsp.Raise(notice);
}

// --- Purchases

const RechargeShopItemInfo* RechargeService::GetRechargeShopItemInfo(int shopId) const {
    // Null means that there is no record of a purchase; IsExistFreeRechargeShopItem treats such an
    // item as not used up.
    return FindEntry(mData.RechargeShopInfo.shop_item_infos(), static_cast<uint32_t>(shopId),
                     &RechargeShopItemInfo::shop_item_id);
}

// Also used with the ids of chain parts, which have purchase records of their own in the same
// list.
const RechargeBundleItemInfo* RechargeService::GetRechargeBundleItemInfo(int bundleId) const {
    return FindEntry(mData.RechargeBundleInfo.bundle_item_infos(), static_cast<uint32_t>(bundleId),
                     &RechargeBundleItemInfo::bundle_item_id);
}

RechargeBundleItemInfo* RechargeService::FindBundle(uint32_t id) {
    // Casting const away is legitimate because mData is a member of this non-const object. It
    // saves a second copy of the search.
    return const_cast<RechargeBundleItemInfo*>(GetRechargeBundleItemInfo(static_cast<int>(id)));
}

void RechargeService::UpdateRechargeShopItemInfo(const RechargeShopItemInfo& record) {
    PutEntry(*mData.RechargeShopInfo.mutable_shop_item_infos(), &RechargeShopItemInfo::shop_item_id, record);
}

// Also updates the bundle's activity, because a purchase may extend it for this player.
void RechargeService::UpdateRechargeBundleItemInfo(const RechargeBundleItemInfo& record) {
    PutEntry(*mData.RechargeBundleInfo.mutable_bundle_item_infos(), &RechargeBundleItemInfo::bundle_item_id, record);
    const int id = static_cast<int>(record.bundle_item_id());
    // A bundle's id is also the id of its activity. Without an activity, only the purchase record
    // is updated. The config is passed as a raw pointer from a temporary shared_ptr, which holds
    // it just until the call returns.
    if (ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(id))
        activity->UpdateRechargeBundleShopInfo(&record, ActivityService::GetRechargeShopActivityConfig(id).get());
}

// Resets the purchase records of everything sold in the bundle, so bought_times is 0 again and the
// limits start afresh. The entries themselves stay in the list.
void RechargeService::ForgetPurchases(const BundleConfig& bundle) {
    for (RechargeBundleItemInfo& record : *mData.RechargeBundleInfo.mutable_bundle_item_infos()) {
        const uint32_t id = record.bundle_item_id();
        if (!IsSoldIn(bundle, id)) continue;
        // Clear() wipes the id as well, which is why it was copied above and is set again below.
        // Without it, lookups would no longer find the entry.
        record.Clear();
        record.set_bundle_item_id(id);
    }
}

void RechargeService::UpdateRechargeRaidCardInfo(const protocol::ClientRechargeMonthCardInfo& record) {
    mData.RechargeRaidCardInfo = record;
    // Raised after the new record is stored, so listeners read the new expiry time.
    OnUpdateRiadCardTime.Raise();
}

// The card is already inactive in the second in which it expires.
bool RechargeService::IsRaidCardActive() const { return RaidCardExpireTime() > ServerNow(); }

// --- Rows of the shop

int64_t RechargeService::GetRechargeShopNextAvaBuyTime(const protocol::RechargeShopRaw& row,
                                                       const RechargeShopItemInfo& record) {
    // 0 means that the row can be bought now. Otherwise the result is the end of the limit that
    // the last purchase falls under, in the time zone of TimeManager.
    return IsUsedUp(row, record) ? EndOfLimit(row, record.last_bought_time(), TimeManager::Instance().TimeZone()) : 0;
}

bool RechargeService::IsExistFreeRechargeShopItem(int shopType) const {
    const auto rows =
        BackstageDataManager::Instance().GetData<RechargeBackstageData>().GetRechargeShopDataList(shopType);
    return std::ranges::any_of(rows, [this](const protocol::RechargeShopRaw* row) {
        // Free means that the row costs neither money nor an item.
        if (row->iap_id() != 0 || row->consume_item_id() != 0) return false;
        // A pre_condition of 0 stands for no condition; any other must be met before the row
        // counts.
        if (row->pre_condition() != 0 &&
            !Service<ConditionService>().CheckCondition(static_cast<int>(row->pre_condition())))
            return false;
        const RechargeShopItemInfo* record = GetRechargeShopItemInfo(static_cast<int>(row->id()));
        // A used-up row counts again if IsCountOver confirms it for the present time and time
        // zone.
        return !record || !IsUsedUp(*row, *record) ||
               IsCountOver(*row, *record, ServerNow(), TimeManager::Instance().TimeZone());
    });
}

// --- Bundles

bool RechargeService::IsRechargeBundleShopRewardAllClaim(const BundleConfig& config, bool* hasFreeRewardClaim) const {
    // This is only the starting value. IsRechargeBundleClaimed replaces it for combo roots, chains
    // with parts and daily bundles that have a claim record, and sets it to true for level bundles
    // with an open step.
    bool hasFree = config.iap_id() == 0;
    const bool isFinished = IsRechargeBundleClaimed(config, hasFree);
    // Callers that need only the result may pass null.
    if (hasFreeRewardClaim) *hasFreeRewardClaim = hasFree;
    return isFinished;
}

bool RechargeService::IsRechargeBundleClaimed(const BundleConfig& config, bool& hasFree) const {
    const uint32_t type = config.bundle_type();
    // The assignment is intended: it clears hasFree and returns false in one step, so a combo root
    // never counts as claimed here.
    if (type == protocol::BundleTypeComboRoot) return hasFree = false;
    // Handled before the lookup below, because a chain is judged by the records of its parts and
    // not by one of its own.
    if (type == protocol::BundleTypeChianRoot) return IsChainClaimed(config, hasFree);
    const RechargeBundleItemInfo* record = GetRechargeBundleItemInfo(static_cast<int>(config.activity_id()));
    // Without a limit or a record the bundle cannot be finished, and hasFree keeps the value it
    // came with.
    if (config.limit_times() == 0 || !record) return false;
    switch (type) {
        case protocol::BundleTypeNormal:
        case protocol::BundleTypePersonal: return record->bought_times() >= config.limit_times();
        case protocol::BundleTypeSacredDaily: {
            // No reward has been recorded yet, so the bundle is still open.
            if (!record->has_sacred_daily_detail_info()) return false;
            const auto& taken = record->sacred_daily_detail_info();
            const auto& days = config.sacred_dailys();
            // A reward is due once ElapsedDaysBySec counts at least one day since the last claim,
            // with the config's refresh time taken into account.
            hasFree = TimeManager::Instance().ElapsedDaysBySec(taken.last_taked_time(),
                                                               config.sacred_daily_refresh_take_time()) > 0;
            // Finished when the last claim reaches the progress of the final entry, so that entry
            // must hold the highest value. With entries 1 to 7, a claimed 7 ends the bundle. An
            // empty table counts as finished.
            return taken.last_taked_progress() >= (days.empty() ? 0 : days.rbegin()->progress());
        }
        case protocol::BundleTypeSacredLevel: {
            if (!record->has_sacred_level_detail_info()) return false;
            const auto& taken = record->sacred_level_detail_info().last_taked_progresses();
            const uint32_t level = Service<UserService>().Data().UserInfo.role().lv();
            // The steps must be sorted by level, since the first one above the player's level ends
            // the search. With steps 10, 20 and 30, level 25 and only 10 claimed, the loop passes
            // 10, finds 20 open and reports a free reward. Once 20 is claimed too, it stops at 30
            // and leaves hasFree alone.
            for (const auto& step : config.sacred_levels()) {
                if (step.progress() > level) return false;
                if (std::ranges::count(taken, step.progress()) == 0) {
                    hasFree = true;
                    return false;
                }
            }
            return true;
        }
        // Types without a rule above count as claimed, which keeps them from being reported as
        // open.
        default: return true;
    }
}

// Walks the parts in order and stops at the first one that is not used up; hasFree then tells
// whether that part is free and unlocked. In a chain of free, paid and free parts with the first
// one used up, it stops at the paid part with hasFree false.
bool RechargeService::IsChainClaimed(const BundleConfig& config, bool& hasFree) const {
    for (int i = 0; i < config.sub_bundle_size(); ++i) {
        const auto& part = config.sub_bundle(i);
        hasFree = part.iap_id() == 0 && IsSubBundleUnlock(config, i);
        const RechargeBundleItemInfo* record = GetRechargeBundleItemInfo(static_cast<int>(part.id()));
        if (!record || record->bought_times() < part.limit_times()) return false;
        // This part is used up, so its free state must not remain as the result when the loop
        // ends.
        hasFree = false;
    }
    return true;
}

// A part is unlocked when all parts before it are used up. Index 0 gives an empty range, for which
// all_of is true, so the first part is open from the start. An index past the end checks the whole
// chain; a negative one is not allowed.
bool RechargeService::IsSubBundleUnlock(const BundleConfig& config, int index) const {
    const auto& parts = config.sub_bundle();
    return std::all_of(parts.begin(), parts.begin() + std::min(index, parts.size()), [this](const auto& part) {
        const RechargeBundleItemInfo* record = GetRechargeBundleItemInfo(static_cast<int>(part.id()));
        // A part without a record counts as bought 0 times.
        return (record ? record->bought_times() : 0) >= part.limit_times();
    });
}

bool RechargeService::IsComboBundleExtraAllClaimed(const BundleConfig& config) const {
    if (config.bundle_type() != protocol::BundleTypeComboRoot) return true;
    for (const ActivityInfo* activity :
         Service<ActivityService>().GetValidActivityInfos(protocol::AtRechargeComboBundle)) {
        if (activity->Id() != static_cast<int>(config.activity_id())) continue;
        const auto& detail = activity->Body().activity_recharge_combo_bundle();
        const int limit = static_cast<int>(config.combo_bundle_extra_reward_limit());
        return detail.exchanged_times() < (limit == 0 ? 0 : detail.total_bought_times() / limit);
    }
    return true;
}

// Finds the first bundle with a step that the player has just reached, where srcLevel is excluded
// and destLevel included. A step at 10 is found on the way from 9 to 10 but not again from 10 to
// 11. The result points to one config yet shares ownership of the whole list, so it stays valid if
// the list is replaced.
std::shared_ptr<const RechargeBundleShopActivityConfig> RechargeService::IsHasLevelBundleProgressReward(
    int srcLevel, int destLevel) const {
    const auto all =
        ActivityService::GetOneActivityConfig<RechargeBundleShopActivityConfigs>(protocol::AtRechargeBundleShop);
    if (!all) return nullptr;
    for (const RechargeBundleShopActivityConfig& config : all->list()) {
        // Only level bundles whose activity the player has are considered.
        if (config.bundle_type() != protocol::BundleTypeSacredLevel ||
            !Service<ActivityService>().GetActivityInfo(static_cast<int>(config.activity_id())))
            continue;
        for (const auto& step : config.sacred_levels())
            if (srcLevel < static_cast<int>(step.progress()) && static_cast<int>(step.progress()) <= destLevel)
                return {all, &config};
    }
    return nullptr;
}

// --- Offers that are triggered by events

namespace {

std::vector<ActivityService::BundleConfig> OffersToTrigger() {
    std::vector<ActivityService::BundleConfig> offers;
    // While purchases are disabled, offers with an iap_id are left out and only those without a
    // price remain.
    const bool isForMoney = BackstageDataManager::Instance().GetData<RechargeBackstageData>().PurchaseEnable();
    // Each offer needs a trigger_event. With isForAll false it needs a triggerpack_last_time as
    // well, which picks the triggered offers out of the combo list. The stored pointers share
    // ownership of their list, so they outlive this function.
    const auto add = [&](const auto& all, bool isForAll) {
        if (!all) return;
        for (const RechargeBundleShopActivityConfig& offer : all->list())
            if ((isForAll || offer.triggerpack_last_time() != 0) && offer.trigger_event() != 0 &&
                (isForMoney || offer.iap_id() == 0))
                offers.emplace_back(all, &offer);
    };
    add(ActivityService::GetOneActivityConfig<protocol::TriggerpackRechargeBundleShopActivityConfigs>(
            protocol::AtClientTriggerRechargeBundleShop),
        true);
    add(ActivityService::GetOneActivityConfig<RechargeBundleShopActivityConfigs>(protocol::AtRechargeComboBundle),
        false);
    return offers;
}

// Returns the player's number of login days, or `data` while that number is not loaded.
ConditionData LoadedLoginDaysOr(const ConditionData& data) {
    using Days = protocol::AccumulateLoginDaysSerialization;
    CustomDataService& records = Service<CustomDataService>();
    if (const auto days = records.Get<Days>(GlobalDefine::SAVE_PLAYER_LOGIN_DAYS_DATA))
        return LoginDaysData{static_cast<int>(days->days())};
    // Asks for the record with an empty callback and does not wait. This check goes on with the
    // caller's data, and a later one can use the number once it is there.
    records.TryGet<Days>(GlobalDefine::SAVE_PLAYER_LOGIN_DAYS_DATA, {});
    return data;
}

bool MayTrigger(const RechargeBundleShopActivityConfig& offer) {
    const ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(static_cast<int>(offer.activity_id()));
    // An offer that is already running must not be triggered again, and one without an activity
    // has no history to judge by.
    if (!activity || activity->IsActive()) return false;
    const protocol::ActivityBody& body = activity->Body();
    // An offer may come from either list, and a message that is not set reads as 0. The larger
    // count is therefore the right one without asking for the kind of offer.
    const uint32_t times = std::max(body.activity_client_trigger_recharge_bundle_detail().triggerd_times(),
                                    body.activity_recharge_combo_bundle().triggerd_times());
    const int64_t sinceClose = ServerNow() - activity->record.activity_head().close_time();
    // The first trigger is free of conditions. Later ones need a repeatable offer and more than
    // trigger_cd seconds since it closed: with 3600, it is refused after 3600 seconds and allowed
    // after 3601.
    return times == 0 || (offer.if_trigger_repeat() != 0 && sinceClose > offer.trigger_cd());
}

}  // namespace

void RechargeService::CheckRechargeBundleShopActivityTrigger(protocol::PreConditionType conditionType,
                                                             ConditionData data) {
    // The stored number of login days takes precedence over the one the caller passed.
    if (conditionType == protocol::PctLoginDays) data = LoadedLoginDaysOr(data);
    for (const auto& offer : OffersToTrigger()) {
        const int condition = static_cast<int>(offer->trigger_event());
        const pre_condition_raw* row = pre_condition_raw::GetData(condition);
        // Skips offers that wait for another kind of event, or whose condition has no row, before
        // the costlier checks below.
        if (!row || row->type != conditionType) continue;
        // Some kinds of data name the activity they belong to. The field is set anew for each
        // offer, so the value of the previous one cannot leak into this check. As data is a copy,
        // the caller's object stays unchanged.
        std::visit(
            [&](auto& happened) {
                if constexpr (requires { happened.ActivityId; }) happened.ActivityId = offer->activity_id();
            },
            data);
        // The loop does not stop at a match, so one event can trigger several offers. Each request
        // is sent without waiting for its answer, so a slow reply does not delay the next offer.
        if (Service<ConditionService>().CheckCondition(condition, data) && MayTrigger(*offer))
            Service<ActivityService>().SendClientTriggerActivityReqMsg(offer->activity_id()).WithoutWaiting();
    }
}
