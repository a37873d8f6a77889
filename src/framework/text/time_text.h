// Durations and moments as texts for the screen.
#pragma once

#include <cstdint>
#include <string>

enum class TimeToStringType {
    FullTime,           // 1h 02m 05s, with the days in front when there are any
    ValidTime,          // the units that are not zero; seconds only under a minute
    ApproximatelyTime,  // the largest unit, months included
    Time4,              // the two largest units: 2d 3h
    MMSS,               // never more than 59m 59s
    HHMMSS_NO_UNIT,     // 01:02:05, without the days
};

// What stands behind the numbers.
struct TimeUnits {
    std::string month, day, hour, minute, second;
};

namespace Utils {

std::string TimeToString(int64_t second, TimeToStringType type, const TimeUnits& units);

}  // namespace Utils

namespace HotfixUtils {

std::string GetLocTime();                        // the device's date and time: 2024-05-17 09:30:05:120
std::string ServerDateText(int64_t utcSeconds);  // as the server's calendar shows it: 2024.05.17 09:30

}  // namespace HotfixUtils
