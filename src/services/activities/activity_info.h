// An activity of the player: when it runs, and what the client alone knows of it.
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

// Its times are seconds of the server's UTC clock. An activity runs from its start to its close; its rewards can be
// taken until its end.
struct ActivityInfo : Tracked {
    protocol::ActivityInfo record;
    int Id() const { return static_cast<int>(record.activity_head().activity_id()); }
    const protocol::ActivityBody& Body() const { return record.activity_body(); }

    bool isExpired = false;

    // The player has bought a bundle that pays out over many days or levels, and has not taken all of it: the activity
    // goes on for this player, whatever its times say.
    bool isRechargeShopBundleActive = false;

    int64_t StartLeftTime() const;  // above 0 while it is only announced
    int64_t EndLeftTime() const;    // below 0 after the end
    int64_t CloseLeftTime() const;  // below 0 after the close
    int64_t MinLeftTime() const;    // to the earlier of the two, never below 0

    void CheckExpired();
    bool IsValid() const;
    bool IsClosedOrEnd() const;
    bool IsCloseNotEnd() const;
    bool IsTriggerRechargeBundleActive() const;

    bool IsActive() const;

    // As the operators published it; AtNone until that has arrived.
    protocol::ActivityType GetActivityType() const;

    // Longer than a year.
    bool IsLongTerm() const;
    bool IsLongTimeActivity() const;  // the same up to the close

    // Both may be null: a bundle that the player never bought, and one without a configuration.
    void UpdateRechargeBundleShopInfo(const protocol::RechargeBundleItemInfo* bought,
                                      const protocol::RechargeBundleShopActivityConfig* bundle);

private:
    mutable protocol::ActivityType mActivityType = protocol::AtNone;
};

// For who wants to know whether others are on now. The same event may come again, as a new one: so each has its start.
std::vector<std::pair<int, uint32_t>> RoundsOf(const std::vector<ActivityInfo*>& activities);

// Points that were won since midnight.
uint32_t GetTodayPoint(const protocol::ActivityPointsDetail& points);
uint32_t GetTodayPoint(const protocol::ActivityNationMonthDetail& points);
