// An activity, with functions that tell whether it is running and how much time is left.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "base/tracked.h"
#include "protocol/activity/activity_data.pb.h"

namespace protocol {
class RechargeBundleItemInfo;
class RechargeBundleShopActivityConfig;
}  // namespace protocol

// Times are UTC seconds. An activity runs from its start to its close; rewards can be claimed until its end.
struct ActivityInfo : Tracked {
    protocol::ActivityInfo record;
    int Id() const { return static_cast<int>(record.activity_head().activity_id()); }
    const protocol::ActivityBody& Body() const { return record.activity_body(); }

    bool isExpired = false;

    // True while a bought bundle still has rewards to claim. The activity then continues for this player.
    bool isRechargeShopBundleActive = false;

    int64_t StartLeftTime() const;  // above 0 before the start
    int64_t EndLeftTime() const;    // below 0 once rewards can no longer be claimed
    int64_t CloseLeftTime() const;  // below 0 once the activity is over, although rewards may still be claimed
    int64_t MinLeftTime() const;    // the smaller of EndLeftTime and CloseLeftTime, at least 0

    void CheckExpired();
    bool IsValid() const;
    bool IsClosedOrEnd() const;
    bool IsCloseNotEnd() const;
    bool IsTriggerRechargeBundleActive() const;

    bool IsActive() const;

    // Returns AtNone until the published data has arrived.
    protocol::ActivityType GetActivityType() const;

    // True if end_time is over a year after start_time, or if isRechargeShopBundleActive is set.
    bool IsLongTerm() const;
    // True if the activity runs for over a year, or if isRechargeShopBundleActive is set.
    bool IsLongTimeActivity() const;

    // `bought` is null if the player never bought the bundle. `bundle` is null if no configuration is loaded for it.
    void UpdateRechargeBundleShopInfo(const protocol::RechargeBundleItemInfo* bought,
                                      const protocol::RechargeBundleShopActivityConfig* bundle);

private:
    mutable protocol::ActivityType mActivityType = protocol::AtNone;
};

// Returns the id and the start time of each activity.
std::vector<std::pair<int, uint32_t>> RoundsOf(const std::vector<ActivityInfo*>& activities);

uint32_t GetTodayPoint(const protocol::ActivityPointsDetail& points);
uint32_t GetTodayPoint(const protocol::ActivityNationMonthDetail& points);
