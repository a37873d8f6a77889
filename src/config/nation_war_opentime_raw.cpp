#include "config/nation_war_opentime_raw.h"

#include <algorithm>

#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/battle/nation_war_data.pb.h"

namespace {

int64_t SecondsSinceFirstDay(int64_t now) { return now - SystemConfig::NationWarRefreshTimeSecond; }

}  // namespace

void nation_war_opentime_raw::ForceInit() {
    MAX_ID = 0;
    for (const nation_war_opentime_raw* row : GetDataList()) MAX_ID = std::max(MAX_ID, row->id);
}

nation_war_opentime_raw* nation_war_opentime_raw::RowOfDay(int64_t day) {
    return MAX_ID > 0 ? GetData(static_cast<int>(day % MAX_ID) + 1) : nullptr;
}

int64_t nation_war_opentime_raw::ServerDaysAt(int64_t now) { return SecondsSinceFirstDay(now) / kSecondsOfDay; }
int64_t nation_war_opentime_raw::GetCurrentServerDays() { return ServerDaysAt(ServerNow()); }
nation_war_opentime_raw* nation_war_opentime_raw::GetCurrentOpenTimeInfo() { return RowOfDay(GetCurrentServerDays()); }

bool nation_war_opentime_raw::CheckIsOpened(int nationId, const RookieFreeNation* rookieFreeNation,
                                            int64_t& nextOpenOrCloseTime) {
    return CheckIsOpenedAt(ServerNow(), nationId, rookieFreeNation, nextOpenOrCloseTime);
}

bool nation_war_opentime_raw::CheckIsOpenedAt(int64_t now, int nationId, const RookieFreeNation* rookieFreeNation,
                                              int64_t& nextOpenOrCloseTime) {
    nextOpenOrCloseTime = 0;
    const int64_t today = ServerDaysAt(now);
    if (!RowOfDay(today)) return false;

    if (rookieFreeNation && static_cast<int>(rookieFreeNation->nation_id()) == nationId) {
        const int64_t elapsed = now - rookieFreeNation->begin_ts();
        if (elapsed < SystemConfig::NationWarRookieDuration) {
            nextOpenOrCloseTime = SystemConfig::NationWarRookieDuration - elapsed;
            return true;
        }
    }

    const int64_t secondsOfToday = SecondsSinceFirstDay(now) % kSecondsOfDay;
    for (int days = 0; days < MAX_ID; ++days) {
        const nation_war_opentime_raw* day = RowOfDay(today + days);
        if (!day || !std::ranges::count(day->open_id, nationId)) continue;
        nextOpenOrCloseTime = std::max(days, 1) * kSecondsOfDay - secondsOfToday;
        return days == 0;
    }
    return false;
}
