// On which days the war of each nation is open: the rows are days that follow one another and begin again.
#pragma once

#include "config/nation_war_opentime_columns.h"

namespace protocol {
class PlayerNationAssetsInfo_RookieFreeNation;
}

struct nation_war_opentime_raw : Record<nation_war_opentime_raw, nation_war_opentime_columns> {
    using RookieFreeNation = protocol::PlayerNationAssetsInfo_RookieFreeNation;

    static void ForceInit();

    static int64_t GetCurrentServerDays();
    static nation_war_opentime_raw* GetCurrentOpenTimeInfo();  // today's row; null when there is none

    // A new player may have one nation that is open for some time, whatever the day; null for none.
    // nextOpenOrCloseTime: the seconds until the answer changes, or 0 when it never does.
    static bool CheckIsOpened(int nationId, const RookieFreeNation* rookieFreeNation, int64_t& nextOpenOrCloseTime);

    // The same for another clock than the client's, in seconds of UTC
    static int64_t ServerDaysAt(int64_t now);
    static bool CheckIsOpenedAt(int64_t now, int nationId, const RookieFreeNation* rookieFreeNation,
                                int64_t& nextOpenOrCloseTime);

    static inline int MAX_ID = 0;  // days until the first one comes again

private:
    static nation_war_opentime_raw* RowOfDay(int64_t day);
};
