#pragma once

#include <cstdint>
#include <string>

enum class TimeToStringType {
    FullTime,           // 1h 02m 05s, preceded by the days if there are any
    ValidTime,          // all units that are not zero; seconds only below a minute
    ApproximatelyTime,  // only the largest unit, up to months
    Time4,              // the two largest units: 2d 3h
    MMSS,               // at most 59m 59s
    HHMMSS_NO_UNIT,     // 01:02:05, without the days
};

// Unit names, placed after the numbers.
struct TimeUnits {
    std::string month, day, hour, minute, second;
};

namespace Utils {

std::string TimeToString(int64_t second, TimeToStringType type, const TimeUnits& units);

}  // namespace Utils

namespace HotfixUtils {

std::string GetLocTime();                        // the device's time: 2024-05-17 09:30:05:120
std::string ServerDateText(int64_t utcSeconds);  // in the server's time zone: 2024.05.17 09:30

}  // namespace HotfixUtils
