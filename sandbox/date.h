// The servers' date: the device's and their zone UTC, unless a script has set them another.
#pragma once

#include <cstdint>

namespace sandbox {

constexpr int64_t kSecondsOfDay = 86'400;
constexpr int64_t kOldestDate = 1'735'689'600;  // January 2025: the program is younger

// Since 1970, in UTC. While days that passed are caught up, it is the beginning of each of them.
int64_t Now();  // milliseconds
inline uint32_t NowInSeconds() { return static_cast<uint32_t>(Now() / 1000); }
int64_t Present();                                        // seconds: also while days that passed are caught up
int ZoneHours();                                          // east of UTC
void SetClock(int64_t millisecondsAhead, int zoneHours);  // of the device's

// Days of the game begin when the daily tasks do, and weeks on Monday.
int64_t DayOf(int64_t seconds);
int64_t BeginningOfDay(int64_t day);  // seconds
inline int64_t Today() { return DayOf(NowInSeconds()); }
bool IsDayOver();  // while days that passed are caught up: true for all but the device's own
inline int64_t WeekOfDay(int64_t day) { return (day + 3) / 7; }

// Gifts, events and shops count dates, which change at midnight.
int64_t DateOf(int64_t seconds);
inline bool IsOfThisDate(int64_t seconds) { return DateOf(seconds) == DateOf(NowInSeconds()); }

// While one lives, Now() is what it says.
struct PastDate {
    explicit PastDate(int64_t seconds);
    ~PastDate();
};

}  // namespace sandbox
