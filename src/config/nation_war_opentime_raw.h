// Days on which each nation's war is open. Each row is one day of a repeating cycle.
#pragma once

#include "config/nation_war_opentime_columns.h"

namespace protocol {
class PlayerNationAssetsInfo_RookieFreeNation;
}

struct nation_war_opentime_raw : Record<nation_war_opentime_raw, nation_war_opentime_columns> {
    using RookieFreeNation = protocol::PlayerNationAssetsInfo_RookieFreeNation;

    static void ForceInit();

    static int64_t GetCurrentServerDays();
    static nation_war_opentime_raw* GetCurrentOpenTimeInfo();  // today's row, or null

    // rookieFreeNation: a nation that is always open for a new player for some time; may be null. nextOpenOrCloseTime:
    // seconds until the result changes, or 0 for never.
    static bool CheckIsOpened(int nationId, const RookieFreeNation* rookieFreeNation, int64_t& nextOpenOrCloseTime);

    // now: UTC seconds
    static int64_t ServerDaysAt(int64_t now);
    static bool CheckIsOpenedAt(int64_t now, int nationId, const RookieFreeNation* rookieFreeNation,
                                int64_t& nextOpenOrCloseTime);

    static inline int MAX_ID = 0;  // length of the cycle in days

private:
    static nation_war_opentime_raw* RowOfDay(int64_t day);
};
