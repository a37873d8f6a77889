/*
 * Keeps the player's activity records in step with the server and tells listeners about changes.
 * Login fills the list in mData, notices merge single records into it, and a reload replaces it,
 * while a repeating timer watches for activities that run out. The records hold times and
 * progress; type and settings are looked up in the published data by activity id. Sending methods
 * just build a request, and the matching handler later writes the answer into the record before it
 * raises an event. Handlers look records up by id for each message, because reloads and listeners
 * may change the list in between.
 */
#include "services/activities/activity_service.h"

#include "base/entries.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "items/recharge_bundle.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "protocol/player/login.pb.h"
#include "protocol/player/player_assets.pb.h"
#include "services/activities/unlisted_activities.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"

namespace {

// Sets the one field that the requests here share. Callers add the rest, such as points or a
// position, before sending.
template <class Request>
Request RequestFor(uint32_t activityId) {
    Request request;
    request.set_activity_id(activityId);
    return request;
}

}  // namespace

// The published data has its own version, separate from mData.ActivityVer, which belongs to the
// player's list. Comparing the two shows whether the list is behind.
ActivityBackstageData& ActivityService::Published() {
    return BackstageDataManager::Instance().GetData<ActivityBackstageData>();
}

void ActivityService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&ActivityService::OnUpdateActivityNtfMsg);
    // Needs no handler method: this answer changes no record here and goes straight to the
    // listeners.
    PassOn(OnTakeLoginActivityAwardAckMsgRsp);
    RegisterOnMessageReceived(&ActivityService::OnUpdateActivityVerNtfMsg);
    RegisterOnMessageReceived(&ActivityService::OnReloadActivityDataAckMsg);
    RegisterOnMessageReceived(&ActivityService::OnPointsReward);
    RegisterOnMessageReceived(&ActivityService::OnPoints);
    RegisterOnMessageReceived(&ActivityService::OnTriggered);
    RegisterOnMessageReceived(&ActivityService::OnShipRoadPoints);
    RegisterOnMessageReceived(&ActivityService::OnShipRoadPointsBegin);
    RegisterOnMessageReceived(&ActivityService::OnShipRoadPointsEnd);
    RegisterOnMessageReceived(&ActivityService::OnShipRoadUnlocked);
    RegisterOnMessageReceived(&ActivityService::OnRechargeAward);
    RegisterOnMessageReceived(&ActivityService::OnRecharge);
    RegisterOnMessageReceived(&ActivityService::OnDailyRechargeAward);
    RegisterOnMessageReceived(&ActivityService::OnDailyRecharge);
    RegisterOnMessageReceived(&ActivityService::OnNationMonthReward);
}

void ActivityService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // Replacing the whole struct drops the former list, so TakeActivities finds no old entries and
    // raises no expiry for them. The list sent at login is taken to match the published version,
    // so SendReloadActivityDataReqMsg has nothing to ask for until that version changes.
    mData = {.ActivityVer = Published().Version()};
    mReloadActivityDataCallback.clear();
    TakeActivities(answer.player_assets().activity_infos());
    CheckNeedPopLoginCheckInWindow();
    // Comes after the list is filled, because it checks for expired activities at once.
    StartTimer();
    LoadActivityEventsRedDotSerialization(answer.base_info().player_id());
    LoadUnlistedActivities(*this);
}

void ActivityService::ClearOnLogout() {
    // Leaves -1 in mTimer, so that the next StartTimer does not pass on the number of a timer that
    // is already cleared.
    TimeManager::Instance().ClearTimer(std::exchange(mTimer, -1));
    mReloadActivityDataCallback.clear();
    // Raises no expiry events, unlike a reload that drops activities. The version and the opened
    // ids stay until InitOnLogin replaces mData.
    mData.ActivityInfos.clear();
}

// --- The list

ActivityInfo* ActivityService::GetActivityInfo(int activityId) {
    return FindEntry(mData.ActivityInfos, activityId, &ActivityInfo::Id);
}

// The type stands in the published data, not in the player's record, so an unpublished activity is
// left out whatever type is asked for. The results point into mData.ActivityInfos and keep its
// order.
ActivityService::Activities ActivityService::GetActivityInfos(protocol::ActivityType activityType) {
    const ActivityBackstageData& published = Published();
    Activities activities;
    for (ActivityInfo& activity : mData.ActivityInfos)
        if (const auto* info = published.GetActivityInfo(activity.Id());
            info && static_cast<int>(info->type()) == activityType)
            activities.push_back(&activity);
    return activities;
}

// Narrows the list by ActivityInfo::IsValid, as the next method does by IsActive. Both build on
// GetActivityInfos and so leave out unpublished activities too.
ActivityService::Activities ActivityService::GetValidActivityInfos(protocol::ActivityType activityType) {
    Activities activities = GetActivityInfos(activityType);
    std::erase_if(activities, std::not_fn(&ActivityInfo::IsValid));
    return activities;
}

ActivityService::Activities ActivityService::GetActiveActivityInfos(protocol::ActivityType activityType) {
    Activities activities = GetActivityInfos(activityType);
    std::erase_if(activities, std::not_fn(&ActivityInfo::IsActive));
    return activities;
}

// These are the activities that GetActivityInfos skips for every type.
std::vector<uint32_t> ActivityService::GetNoMatchActivityInfos() const {
    std::vector<uint32_t> ids;
    for (const ActivityInfo& activity : mData.ActivityInfos)
        if (!Published().GetActivityInfo(activity.Id())) ids.push_back(activity.Id());
    return ids;
}

// Updates known activities in place, so that pointers to them stay valid.
void ActivityService::TakeActivities(const protocol::ActivityInfos& infos) {
    // Must come before the list is swapped out, since EndLastRound finds the previous round's
    // record through mData.
    for (const auto& record : infos.activity_infos()) EndLastRound(record);
    // The old entries move to before, and splice carries the known ones back without changing
    // their address. With entries 1, 2, 3 and records for 3, 1, 4, the new list is 3, 1, 4, where
    // only 4 is a new entry, and 2 stays in before.
    std::list<ActivityInfo> before = std::exchange(mData.ActivityInfos, {});
    std::list<ActivityInfo>& now = mData.ActivityInfos;
    for (const auto& record : infos.activity_infos()) {
        const auto known =
            std::ranges::find(before, static_cast<int>(record.activity_head().activity_id()), &ActivityInfo::Id);
        if (known == before.end()) now.emplace_back();
        else now.splice(now.end(), before, known);
        // Resets what the entry kept beside its record, including isExpired. Merge, by contrast,
        // replaces the record alone.
        now.back() = ActivityInfo();
        now.back().record = record;
    }
    for (ActivityInfo& activity : mData.ActivityInfos) UpdateBundleState(activity);
    // The entries left over are no longer in the list when listeners hear of them, and they are
    // destroyed when this method returns, so a listener must not keep a plain pointer to them.
    for (ActivityInfo& gone : before) Expire(gone);
}

// Adds or updates one activity and removes none. isExpired keeps its value here; for a new round
// it is EndLastRound that clears it. The returned reference stays good when other entries are
// added, because the container is a std::list.
ActivityInfo& ActivityService::Merge(const protocol::ActivityInfo& received) {
    ActivityInfo* known = GetActivityInfo(static_cast<int>(received.activity_head().activity_id()));
    ActivityInfo& activity = known ? *known : mData.ActivityInfos.emplace_back();
    activity.record = received;
    return activity;
}

// If a repeated activity begins again, ends its previous round, which has the same id.
void ActivityService::EndLastRound(const protocol::ActivityInfo& received) {
    const Ref<ActivityInfo> last = GetActivityInfo(static_cast<int>(received.activity_head().activity_id()));
    // A round counts as new if it starts at or after the stored end. With a stored end of 1000, a
    // start of 1000 ends the old round, while 999 is an update of the same round and changes
    // nothing here. An unknown activity has no previous round.
    if (!last || received.activity_head().start_time() < last->record.activity_head().end_time()) return;
    Expire(*last);
    if (!last) return;  // a listener may have removed the activity
    // The entry is reused for the new round, and Expire stays silent while the flag is set, so
    // clearing it lets that round expire in its turn.
    last->isExpired = false;
    const auto bundle = GetRechargeShopActivityConfig(last->Id());
    // Purchases are forgotten only for a published bundle that IsSoldAnew accepts; otherwise this
    // method leaves them as they are.
    if (bundle && IsSoldAnew(*bundle)) Service<RechargeService>().ForgetPurchases(*bundle);
}

// The flag is set before the event is raised, so a listener that leads back here for the same
// activity causes no second event.
void ActivityService::Expire(ActivityInfo& activity) {
    if (!std::exchange(activity.isExpired, true)) OnActivityInfoExpired.Raise(activity);
}

// Returns null if the player lacks the activity. A non-null result says nothing about the content,
// because mutable_activity_body creates an empty body if there is none. Handlers that add to one
// part of it test has_ first, since mutable_ would create that part as well.
protocol::ActivityBody* ActivityService::BodyOf(uint32_t activityId) {
    ActivityInfo* activity = GetActivityInfo(static_cast<int>(activityId));
    return activity ? activity->record.mutable_activity_body() : nullptr;
}

void ActivityService::StartTimer() {
    // Handles activities that are already over without waiting for the loop.
    CheckExpired();
    // Keeps a repeated start from leaving two loops running.
    TimeManager::Instance().ClearTimer(mTimer);
    mTimer = TimeManager::Instance().DoLoop(1000, 1000, Guard(this, &ActivityService::CheckExpired));
}

void ActivityService::CheckExpired() {
    // A Ref becomes null if a listener removes the activity.
    std::vector<Ref<ActivityInfo>> unexpired;
    // Collects the activities first, because listeners may change the list while events are
    // raised. Those already expired are skipped, so they raise nothing again.
    for (ActivityInfo& activity : mData.ActivityInfos)
        if (!activity.isExpired) unexpired.push_back(&activity);
    for (const auto& activity : unexpired) {
        // A null Ref means that the list changed during this pass. The whole pass ends, and the
        // remaining activities are left to a later run.
        if (!activity) return;
        activity->CheckExpired();
        // Raised directly, because Expire does nothing once the flag is set.
        if (activity->isExpired) OnActivityInfoExpired.Raise(*activity);
    }
}

void ActivityService::OnUpdateActivityNtfMsg(const protocol::UpdateActivityNtfMsg& notice) {
    for (const auto& received : notice.activitys()) {
        // Has to precede Merge, which overwrites the stored end time that it compares with.
        EndLastRound(received);
        ActivityInfo& activity = Merge(received);
        UpdateBundleState(activity);
        OnUpdateActivityNtfMsgRsp.Raise(activity);
    }
    // A received record may already be over, so this is checked now and not at the next timer run.
    CheckExpired();
}

void ActivityService::OnUpdateActivityVerNtfMsg(const protocol::UpdateActivityVerNtfMsg& notice) {
    // No callback is queued here, so listeners learn of the new list through
    // OnReloadActivityDataAckMsgRsp.
    if (std::to_string(notice.ver()) != Published().Version()) AskForNewerList();
}

void ActivityService::SendReloadActivityDataReqMsg(Callback<void()> callback) {
    // With equal versions the callback runs before this method returns; otherwise it waits for the
    // answer and for the configuration to load. Callers must cope with both.
    if (mData.ActivityVer == Published().Version()) return callback();
    // Queued before the request goes out, so that the answer cannot miss it.
    mReloadActivityDataCallback.push_back(std::move(callback));
    AskForNewerList();
}

void ActivityService::AskForNewerList() {
    protocol::ReloadActivityDataReqMsg request;
    // Names the version of the player's list, not the published one. atoi turns text that does not
    // begin with a number into 0.
    request.set_ver(std::atoi(mData.ActivityVer.c_str()));
    SendUntilAnswered<protocol::ReloadActivityDataAckMsg>(request).WithoutWaiting();
}

void ActivityService::OnReloadActivityDataAckMsg(const protocol::ReloadActivityDataAckMsg& answer) {
    // A refusal leaves the list and its version as they were, but the waiting callbacks still run,
    // so their callers are not left hanging.
    if (answer.ret() != protocol::RcOk) return CallWaiting();
    mData.ActivityVer = std::to_string(answer.ver());
    TakeActivities(answer.activity_assets());
    CheckExpired();
    // The list is already new while the configuration is still loading. Until then, activities not
    // yet in the published data are missing from the lists by type, so on this path the callbacks
    // run after the load.
    LoadConfiguration(mData.ActivityVer);
}

// Takes version by value, because the coroutine needs its own copy while it is suspended; a later
// answer may change mData.ActivityVer in the meantime.
Task<> ActivityService::LoadConfiguration(std::string version) {
    const std::string error = co_await Published().LoadData(version);
    if (error.empty()) {
        CheckNeedPopLoginCheckInWindow();
        OnReloadActivityDataAckMsgRsp.Raise();
    } else {
        ServiceManager::Instance().onFailure.Raise({"BackendLoadData", 0, "LOC_BACKSTAGE_DATA_LOAD_ERROR", error});
    }
    // Reached after success and failure alike, so being called back is no proof that the new
    // configuration is there.
    CallWaiting();
}

void ActivityService::CallWaiting() {
    // Takes the queue out before calling, so a callback that asks for another reload lands in a
    // fresh queue and does not disturb this loop.
    for (const auto& callback : std::exchange(mReloadActivityDataCallback, {})) callback();
}

// --- Bundles and login rewards

Reply<protocol::ClientTriggerActivityAckMsg> ActivityService::SendClientTriggerActivityReqMsg(uint32_t activityId) {
    return Send<protocol::ClientTriggerActivityAckMsg>(RequestFor<protocol::ClientTriggerActivityReqMsg>(activityId));
}

void ActivityService::OnTriggered(const protocol::ClientTriggerActivityAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        ActivityInfo& activity = Merge(answer.activity_info());
        // An activity without a published bundle is merged, but OnBundleTriggered is not raised
        // for it.
        if (const auto bundle = GetRechargeShopActivityConfig(activity.Id())) {
            // Both settings are needed to reset the purchase limit. This comes before
            // OnBundleTriggered, so its listeners find the purchases already forgotten.
            if (bundle->if_trigger_repeat() && bundle->if_reset_purchaselimit())
                Service<RechargeService>().ForgetPurchases(*bundle);
            UpdateBundleState(activity);
            OnBundleTriggered.Raise(bundle);
        }
    }
    OnClientTriggerActivityAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeLoginActivityAwardAckMsg> ActivityService::SendTakeLoginActivityAwardReqMsg(uint32_t activityId) {
    return Send<protocol::TakeLoginActivityAwardAckMsg>(RequestFor<protocol::TakeLoginActivityAwardReqMsg>(activityId));
}

// --- Points

void ActivityService::OnPoints(const protocol::UpdatePointsActivityNtfMsg& notice) {
    // Replaces the whole points detail, including the rewards already taken, and creates it if the
    // record had none. Ids the player does not have are skipped, yet listeners receive the full
    // notice.
    for (const auto& info : notice.infos())
        if (auto* body = BodyOf(info.activity_id()))
            *body->mutable_activity_points_detail() = info.activity_points_detail();
    OnUpdatePointsActivityNtfMsgRsp.Raise(notice);
}

// Sends a request, despite the Ack in its name. The points value tells which reward is meant.
Reply<protocol::TakePointsActivityRewardAckMsg> ActivityService::SendTakePointsActivityRewardAckMsg(uint32_t activityId,
                                                                                                    uint32_t points) {
    auto request = RequestFor<protocol::TakePointsActivityRewardReqMsg>(activityId);
    request.set_points(points);
    return Send<protocol::TakePointsActivityRewardAckMsg>(request);
}

// Marks the reward as taken only after a successful answer and if the record has a points detail.
// The event is raised in either case, so listeners must check ret themselves.
void ActivityService::OnPointsReward(const protocol::TakePointsActivityRewardAckMsg& answer) {
    auto* body = BodyOf(answer.activity_id());
    if (answer.ret() == protocol::RcOk && body && body->has_activity_points_detail())
        body->mutable_activity_points_detail()->add_taked_reward_points(answer.points());
    OnTakePointsActivityRewardAckMsgRsp.Raise(answer);
}

Reply<protocol::TakeNationMonthActivityPointsRewardAckMsg> ActivityService::SendTakeNationMonthRewards(
    uint32_t activityId, uint32_t points) {
    auto request = RequestFor<protocol::TakeNationMonthActivityPointsRewardReqMsg>(activityId);
    request.set_points(points);
    return Send<protocol::TakeNationMonthActivityPointsRewardAckMsg>(request);
}

void ActivityService::OnNationMonthReward(const protocol::TakeNationMonthActivityPointsRewardAckMsg& answer) {
    // A refusal ends here, so listeners of this event see successful answers only.
    if (answer.ret() != protocol::RcOk)
        return LogError("TakeNationMonthActivityPointsRewardAckMsg error: {}", protocol::RetCode_Name(answer.ret()));
    if (auto* body = BodyOf(answer.activity_id()); body && body->has_activity_nation_month())
        body->mutable_activity_nation_month()->add_taked_reward_points(answer.points());
    OnTakeNationMonthActivityPointsRewardAck.Raise(answer);
}

// --- The ship road

void ActivityService::OnShipRoadPointsBegin(const protocol::UpdateShipRoadActivityPointsBeginNtfMsg&) {
    // Starts a new sum, so that gains left from notices without an end do not count towards this
    // one.
    UpdateShipRoadActivityPointsItems.clear();
}

void ActivityService::OnShipRoadPoints(const protocol::UpdateShipRoadActivityPointsNtfMsg& notice) {
    for (const auto& info : notice.infos()) {
        auto* body = BodyOf(info.activity_id());
        if (!body || !body->has_ship_road_detail()) continue;
        auto& road = *body->mutable_ship_road_detail();
        road.set_total_points(info.total_points());
        road.set_left_key_num(info.left_key_num());
        road.set_left_points(info.left_points());
        // The totals are stored by now; this decides only whether the gain is announced later.
        // Gains from other sources, during a battle or of zero points are left out.
        if (info.src_type() != protocol::AsraptSrcNormal || IsInBattle || info.add_points() == 0) continue;
        // Sums by point item, not by activity: gains of 30 and 20 in two activities with the same
        // need_point_id become one entry of 50. Without a configuration the item is unknown, and
        // the gain is not announced.
        if (const auto config = GetShipRoadActivityInfoConfig(static_cast<int>(info.activity_id())))
            UpdateShipRoadActivityPointsItems[static_cast<int>(config->need_point_id())] +=
                static_cast<int>(info.add_points());
    }
    UpdateShipRoadActivityPointsNtfMsgRsp.Raise();
}

void ActivityService::OnShipRoadPointsEnd(const protocol::UpdateShipRoadActivityPointsEndNtfMsg&) {
    // Empties the map before raising events, so a second end notice in a row announces nothing. An
    // id for which no item can be created is skipped.
    for (const auto& [itemId, amount] : std::exchange(UpdateShipRoadActivityPointsItems, {}))
        if (const auto item = CommonItemData::CreateCommonItemData(itemId, amount)) OnShipRoadPointsGained.Raise(item);
}

Reply<protocol::UnlockShipRoadActivityPosAckMsg> ActivityService::SendUnlockShipRoadActivityPosReqMsg(
    uint32_t activityId, uint32_t positionId) {
    auto request = RequestFor<protocol::UnlockShipRoadActivityPosReqMsg>(activityId);
    request.set_unlock_pos(positionId);
    return Send<protocol::UnlockShipRoadActivityPosAckMsg>(request);
}

void ActivityService::OnShipRoadUnlocked(const protocol::UnlockShipRoadActivityPosAckMsg& answer) {
    auto* body = BodyOf(answer.activity_id());
    if (answer.ret() == protocol::RcOk && body && body->has_ship_road_detail()) {
        auto& road = *body->mutable_ship_road_detail();
        // The answer brings what is left after unlocking, so keys and points are overwritten here,
        // not reduced by a cost.
        road.add_unlocked_poses(answer.unlock_pos());
        road.set_left_key_num(answer.left_key_num());
        road.set_left_points(answer.left_points());
    }
    OnUnlockShipRoadActivityPosAckMsgRsp.Raise(answer);
}

// --- Rewards for money spent

void ActivityService::OnRecharge(const protocol::UpdatePersistRechargeActivityNtfMsg& notice) {
    for (const auto& info : notice.infos())
        if (auto* body = BodyOf(info.activity_id()); body && body->has_persist_recharge_detail()) {
            // Copies single fields, which keeps the taken rewards that OnRechargeAward adds to the
            // same detail.
            auto& detail = *body->mutable_persist_recharge_detail();
            detail.set_total_value(info.total_value());
            detail.set_last_recharge_time(info.last_recharge_time());
        }
    OnReloadAccumulatedRecharge.Raise();
}

Reply<protocol::TakePersistRechargeActivityAwardAckMsg> ActivityService::SendTakePersistRechargeActivityAwardReqMsg(
    uint32_t activityId, uint32_t grade) {
    auto request = RequestFor<protocol::TakePersistRechargeActivityAwardReqMsg>(activityId);
    // The grade travels as cfg_value, the field that OnRechargeAward reads from the answer to
    // record the reward as taken.
    request.set_cfg_value(grade);
    return Send<protocol::TakePersistRechargeActivityAwardAckMsg>(request);
}

void ActivityService::OnRechargeAward(const protocol::TakePersistRechargeActivityAwardAckMsg& answer) {
    auto* body = BodyOf(answer.activity_id());
    if (answer.ret() == protocol::RcOk && body && body->has_persist_recharge_detail())
        body->mutable_persist_recharge_detail()->add_taked_rewards_value(answer.cfg_value());
    // Both events follow a refusal too, but only the second one carries the answer with its ret.
    OnReloadAccumulatedRecharge.Raise();
    OnTakePersistRechargeActivityAwardAckMsgRsp.Raise(answer);
}

void ActivityService::OnDailyRecharge(const protocol::UpdateDailyPersistRechargeActivityNtfMsg& notice) {
    for (const auto& info : notice.infos())
        if (auto* body = BodyOf(info.activity_id()); body && body->has_daily_persist_recharge_detail()) {
            // As in OnRecharge, the days already taken stay untouched.
            auto& detail = *body->mutable_daily_persist_recharge_detail();
            detail.set_total_value(info.total_value());
            detail.set_last_recharge_time(info.last_recharge_time());
            detail.set_can_take_award_days(info.can_take_award_days());
            detail.set_last_reach_time(info.last_reach_time());
        }
    OnReloadAccumulatedRecharge.Raise();
}

Reply<protocol::TakeDailyPersistRechargeActivityAwardAckMsg>
ActivityService::SendTakeDailyPersistRechargeActivityAwardReqMsg(uint32_t activityId, uint32_t grade) {
    auto request = RequestFor<protocol::TakeDailyPersistRechargeActivityAwardReqMsg>(activityId);
    // Here the grade is the day whose reward is taken, not an amount.
    request.set_take_day(grade);
    return Send<protocol::TakeDailyPersistRechargeActivityAwardAckMsg>(request);
}

void ActivityService::OnDailyRechargeAward(const protocol::TakeDailyPersistRechargeActivityAwardAckMsg& answer) {
    auto* body = BodyOf(answer.activity_id());
    if (answer.ret() == protocol::RcOk && body && body->has_daily_persist_recharge_detail())
        body->mutable_daily_persist_recharge_detail()->add_taked_award_day(answer.take_day());
    OnReloadAccumulatedRecharge.Raise();
    OnTakeDailyPersistRechargeActivityAwardAckMsgRsp.Raise(answer);
}

SERVICE(ActivityService, 50)
