#include "config/nation_war_opentime_raw.h"

#include <algorithm>

#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/battle/nation_war.pb.h"

namespace {

constexpr int64_t kDay = 86'400;

int64_t SecondsSinceFirstDay() {
    return TimeManager::Instance().ServerSecondUtcTimestamp() - SystemConfig::NationWarRefreshTimeSecond;
}

}  // namespace

void nation_war_opentime_raw::ForceInit() {
    MAX_ID = 0;
    for (const nation_war_opentime_raw* row : GetDataList()) MAX_ID = std::max(MAX_ID, row->id);
}

int64_t nation_war_opentime_raw::GetCurrentServerDays() { return SecondsSinceFirstDay() / kDay; }

nation_war_opentime_raw* nation_war_opentime_raw::GetCurrentOpenTimeInfo() {
    return MAX_ID > 0 ? GetData(static_cast<int>(GetCurrentServerDays() % MAX_ID) + 1) : nullptr;
}

bool nation_war_opentime_raw::CheckIsOpened(int nationId,
                                            const protocol::PlayerNationAssetsInfo_RookieFreeNation* rookieFreeNation,
                                            int64_t& nextOpenOrCloseTime) {
    nextOpenOrCloseTime = 0;
    const nation_war_opentime_raw* today = GetCurrentOpenTimeInfo();
    if (!today) return false;

    if (rookieFreeNation && static_cast<int>(rookieFreeNation->nation_id()) == nationId) {
        const int64_t elapsed = TimeManager::Instance().ServerSecondTimestamp() - rookieFreeNation->begin_ts();
        if (elapsed < SystemConfig::NationWarRookieDuration) {
            nextOpenOrCloseTime = SystemConfig::NationWarRookieDuration - elapsed;
            return true;
        }
    }

    const int64_t secondsOfToday = SecondsSinceFirstDay() % kDay;
    for (int days = 0; days < MAX_ID; ++days) {
        const nation_war_opentime_raw* day = GetData((today->id - 1 + days) % MAX_ID + 1);
        if (!day || !std::ranges::count(day->open_id, nationId)) continue;
        nextOpenOrCloseTime = std::max(days, 1) * kDay - secondsOfToday;
        return days == 0;
    }
    return false;
}
