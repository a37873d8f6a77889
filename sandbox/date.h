// The servers' date: the device's date in UTC, unless a script has set another.
#pragma once

#include <cstdint>

namespace sandbox {

constexpr int64_t kSecondsOfDay = 86'400;
constexpr int64_t kOldestDate = 1'735'689'600;  // January 2025; an earlier date means that the clock was reset

// Now() counts from 1970, in UTC. While the servers catch up on missed days, it is the beginning of the day that is
// being handled.
int64_t Now();  // milliseconds
inline uint32_t NowInSeconds() { return static_cast<uint32_t>(Now() / 1000); }
int64_t Present();  // current time in seconds, even while Now() returns a past day
int ZoneHours();    // hours east of UTC
void SetClock(int64_t millisecondsAhead, int zoneHours);  // ahead of the device's clock

// Returns the day of the game, counted from 1970. It begins when the daily tasks are reset.
int64_t DayOf(int64_t seconds);
int64_t BeginningOfDay(int64_t day);  // returns seconds since 1970
inline int64_t Today() { return DayOf(NowInSeconds()); }
bool IsDayOver();  // true while a PastDate makes Now() return an earlier day
inline int64_t WeekOfDay(int64_t day) { return (day + 3) / 7; }  // weeks begin on Monday

// Returns the date, in days since 1970. It changes at midnight, not when the daily tasks are reset.
int64_t DateOf(int64_t seconds);
inline bool IsOfThisDate(int64_t seconds) { return DateOf(seconds) == DateOf(NowInSeconds()); }

// Changes the result of Now() as long as the object exists.
struct PastDate {
    explicit PastDate(int64_t seconds);
    ~PastDate();
};

}  // namespace sandbox
