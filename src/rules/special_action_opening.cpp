/*
 * Decides whether an action is open and until when. OpeningOf tries the reasons in order: no
 * weekday list, a new player's time, a listed weekday, bought time. The first that applies sets
 * the end.
 */
#include "rules/special_action_opening.h"

#include <algorithm>

#include "config/special_action_info_raw.h"
#include "protocol/battle/special_action_data.pb.h"

using namespace std::chrono;

int WeekdayOf(sys_seconds localTime) { return static_cast<int>(weekday(floor<days>(localTime)).iso_encoding()); }

SpecialActionOpening OpeningOf(const special_action_info_raw& action, const SpecialActionCustomer& customer,
                               int64_t now, int timeZone) {
    if (action.weekday.empty()) return {true};
    if (const int64_t newbieEnd = customer.createTime + action.newbie_time; now < newbieEnd)
        return {true, newbieEnd, newbieEnd};
    // Bought time that has ended is treated as none; it still counts in the second when it ends.
    const auto* bought = customer.bought && customer.bought->end_time() >= now ? customer.bought : nullptr;
    const sys_seconds localTime{seconds(now + timeZone)};
    if (std::ranges::count(action.weekday, WeekdayOf(localTime))) {
        const auto midnight = floor<days>(localTime) + days(1);
        // Local midnight goes back to UTC: at a timeZone of 3600 the day ends at 23:00 UTC.
        const int64_t end = bought ? bought->end_time() : sys_seconds(midnight).time_since_epoch().count() - timeZone;
        return {true, end, end};
    }
    if (!bought) return {};
    const int64_t end = bought->end_time();
    // On other days the player sees the end of unlock_time after the purchase, unless the bought
    // time ends sooner.
    return {true, end, std::min(end, int64_t{bought->buy_time()} + action.unlock_time)};
}
