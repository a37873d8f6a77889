/*
 * Judges an activity's state by comparing server time with the start, close and end times in its
 * record. The answers are computed on each call, except for two stored flags: CheckExpired
 * refreshes isExpired, and UpdateRechargeBundleShopInfo refreshes isRechargeShopBundleActive,
 * which lets checks such as IsValid succeed after the end. The activity's type comes from the
 * published data and decides which of the time windows IsActive applies.
 */
#include "services/activities/activity_info.h"

#include <algorithm>

#include "framework/time_manager.h"
#include "items/recharge_bundle.h"
#include "protocol/shop/recharge.pb.h"
#include "services/activities/activity_service.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/backstage_data_manager.h"

namespace {

constexpr uint32_t kYear = 365 * kSecondsOfDay;

// The start belongs to the window and the end does not: with 100 and 200, the answer is true at
// 100 and 199, but false at 200.
bool IsNowIn(uint32_t start, uint32_t end) {
    const int64_t now = ServerNow();
    return start <= now && now < end;
}

ActivityBackstageData& PublishedActivities() {
    return BackstageDataManager::Instance().GetData<ActivityBackstageData>();
}

uint32_t CloseOrEnd(const protocol::ActivityHead& head) { return std::min(head.close_time(), head.end_time()); }

template <class Points>
uint32_t TodayPoint(const Points& points) {
    // The stored sum belongs to the day on which points were last won, so it counts as 0 once a
    // day has passed since then.
    return TimeManager::Instance().ElapsedDaysBySec(points.last_get_points_time(), 0) > 0 ? 0
                                                                                          : points.daily_get_points();
}

}  // namespace

int64_t ActivityInfo::StartLeftTime() const { return record.activity_head().start_time() - ServerNow(); }
int64_t ActivityInfo::EndLeftTime() const { return record.activity_head().end_time() - ServerNow(); }
int64_t ActivityInfo::CloseLeftTime() const { return record.activity_head().close_time() - ServerNow(); }
// With a close at 500 and an end at 800, this gives 50 at 450 and 0 from 500 on.
int64_t ActivityInfo::MinLeftTime() const {
    return std::max<int64_t>(CloseOrEnd(record.activity_head()) - ServerNow(), 0);
}

// Looks at end_time alone, so a bundle with open rewards can be expired and still valid. The flag
// keeps its value until the next call.
void ActivityInfo::CheckExpired() { isExpired = ServerNow() >= record.activity_head().end_time(); }

bool ActivityInfo::IsValid() const {
    const auto& head = record.activity_head();
    return isRechargeShopBundleActive || IsNowIn(head.start_time(), head.end_time());
}

bool ActivityInfo::IsClosedOrEnd() const { return ServerNow() >= CloseOrEnd(record.activity_head()); }

// True in the span in which rewards can be claimed but the activity no longer runs. An open bundle
// counts as still running, hence not as closed.
bool ActivityInfo::IsCloseNotEnd() const {
    const auto& head = record.activity_head();
    return !isRechargeShopBundleActive && IsNowIn(head.close_time(), head.end_time());
}

bool ActivityInfo::IsTriggerRechargeBundleActive() const {
    const auto& head = record.activity_head();
    return isRechargeShopBundleActive || IsNowIn(head.start_time(), CloseOrEnd(head));
}

bool ActivityInfo::IsActive() const {
    const auto& head = record.activity_head();
    const protocol::ActivityType type = GetActivityType();
    if (type == protocol::AtClientTriggerRechargeBundleShop) return IsTriggerRechargeBundleActive();
    // A combo bundle with a triggerpack_last_time follows the rule of triggered bundles; one
    // without it runs until end_time instead of close_time. If no configuration is found, the
    // general rule below applies.
    if (type == protocol::AtRechargeComboBundle)
        if (const auto bundle =
                ActivityService::FindConfig<protocol::RechargeBundleShopActivityConfigs>(type, head.activity_id()))
            return bundle->triggerpack_last_time() ? IsTriggerRechargeBundleActive()
                                                   : IsNowIn(head.start_time(), head.end_time());
    return isRechargeShopBundleActive || IsNowIn(head.start_time(), head.close_time());
}

protocol::ActivityType ActivityInfo::GetActivityType() const {
    // The type is cached once the published data knows the activity. Until then each call looks
    // again, so asking too early does no lasting harm.
    if (mActivityType == protocol::AtNone)
        if (const auto* published = PublishedActivities().GetActivityInfo(record.activity_head().activity_id()))
            mActivityType = static_cast<protocol::ActivityType>(published->type());
    return mActivityType;
}

bool ActivityInfo::IsLongTerm() const {
    const auto& head = record.activity_head();
    return isRechargeShopBundleActive || head.end_time() - head.start_time() > kYear;
}

bool ActivityInfo::IsLongTimeActivity() const {
    const auto& head = record.activity_head();
    // Without a close_time, the activity is taken to run until its end.
    const uint32_t close = head.close_time() ? head.close_time() : head.end_time();
    return isRechargeShopBundleActive || close - head.start_time() > kYear;
}

void ActivityInfo::UpdateRechargeBundleShopInfo(const protocol::RechargeBundleItemInfo* bought,
                                                const protocol::RechargeBundleShopActivityConfig* bundle) {
    const protocol::ActivityType type = GetActivityType();
    if (type != protocol::AtRechargeBundleShop && type != protocol::AtClientTriggerRechargeBundleShop &&
        type != protocol::AtRechargeComboBundle)
        return;
    // Cleared before the checks, so that a missing purchase or configuration also ends the
    // extension. Activities of other types have returned above and keep their flag.
    isRechargeShopBundleActive = false;
    if (!bundle || !bought || bought->bought_times() == 0 || !bought->has_sacred_daily_detail_info()) return;
    // Daily bundles compare the last claimed step with the maximum, level bundles the number of
    // claimed steps. With a maximum of 7, a last step of 6 keeps the activity open and 7 ends it.
    if (bundle->bundle_type() == protocol::BundleTypeSacredDaily)
        isRechargeShopBundleActive =
            static_cast<int>(bought->sacred_daily_detail_info().last_taked_progress()) < MaxProgress(*bundle);
    if (bundle->bundle_type() == protocol::BundleTypeSacredLevel)
        isRechargeShopBundleActive =
            bought->sacred_level_detail_info().last_taked_progresses_size() < MaxProgress(*bundle);
}

std::vector<std::pair<int, uint32_t>> RoundsOf(const std::vector<ActivityInfo*>& activities) {
    std::vector<std::pair<int, uint32_t>> rounds;
    for (const ActivityInfo* activity : activities)
        rounds.emplace_back(activity->Id(), activity->record.activity_head().start_time());
    return rounds;
}

uint32_t GetTodayPoint(const protocol::ActivityPointsDetail& points) { return TodayPoint(points); }
uint32_t GetTodayPoint(const protocol::ActivityNationMonthDetail& points) { return TodayPoint(points); }
