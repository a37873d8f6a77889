/*
 * Finds when a purchase limit resets. IsCountOver compares the end from EndOfLimit with the
 * current time, and EndOfLimit takes calendar periods from GetTimeEndByType.
 */
#include "rules/recharge_limits.h"

using namespace std::chrono;

CalendarTime GetTimeEndByType(int limitType, CalendarTime time) {
    const sys_days day = floor<days>(time);
    const year_month_day date(day);
    switch (limitType) {
        case protocol::RsltDaily: return day + days(1);
        // iso_encoding() is 1 for Monday and 7 for Sunday, so 7 or 1 days are added.
        case protocol::RsltWeekly: return day + days(8 - weekday(day).iso_encoding());
        case protocol::RsltMonthly: return sys_days((date.year() / date.month() + months(1)) / 1);
        default: return time;
    }
}

int64_t EndOfLimit(const protocol::RechargeShopRaw& row, uint32_t lastBoughtTime, int zone) {
    const int64_t last = lastBoughtTime;
    // A cool-down takes precedence over the limit type.
    if (row.cd() != 0) return last + row.cd();
    if (row.limit_type() == protocol::RsltNone) return 0;
    // Shifts into local time to find the calendar boundary, then back to UTC.
    const CalendarTime end = GetTimeEndByType(static_cast<int>(row.limit_type()), CalendarTime(seconds(last + zone)));
    return floor<seconds>(end).time_since_epoch().count() - zone;
}

bool IsCountOver(const protocol::RechargeShopRaw& row, const protocol::RechargeShopItemInfo& record, int64_t now,
                 int zone) {
    const int64_t last = record.last_bought_time(), end = EndOfLimit(row, record.last_bought_time(), zone);
    // Requiring end > last rules out 0 for never and types without a period, whose end is the
    // purchase time itself.
    return end > last && end <= now && (row.cd() == 0 || IsUsedUp(row, record));
}

bool IsUsedUp(const protocol::RechargeShopRaw& row, const protocol::RechargeShopItemInfo& record) {
    return row.limit_times() != 0 && record.bought_times() >= row.limit_times();
}
