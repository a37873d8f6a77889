/*
 * Writes durations in several styles, and moments as dates. TimeToString splits the seconds once
 * into a Duration, which the helper for the chosen style then prints with the caller's unit names.
 * The date functions add the time zone's offset before they format, so they use gmtime, which adds
 * none.
 */
#include "framework/text/time_text.h"

#include <fmt/chrono.h>

#include <algorithm>

#include "framework/time_manager.h"

namespace {

// A month is a flat 30 days, not a calendar month.
constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour, kMonth = 30 * kDay;

// Splits seconds into units, each holding what the larger ones leave over: 93,784 seconds are 1
// day, 2 hours, 3 minutes and 4 seconds. Only `all` keeps the total.
struct Duration {
    // In the initializers, `seconds` means the parameter, not the member of that name.
    explicit Duration(int64_t seconds)
        : all(seconds),
          days(seconds / kDay),
          hours(seconds % kDay / kHour),
          minutes(seconds % kHour / kMinute),
          seconds(seconds % kMinute) {}
    int64_t all, days, hours, minutes, seconds;
};

// Hours, minutes and seconds appear even when they are zero; only the days are left out.
std::string FullTime(const Duration& time, const TimeUnits& units) {
    const std::string clock = fmt::format("{}{} {:02}{} {:02}{}", time.hours, units.hour, time.minutes, units.minute,
                                          time.seconds, units.second);
    return time.days == 0 ? clock : fmt::format("{}{} {}", time.days, units.day, clock);
}

// Returns all units that are not zero, such as "2d  3h 5m " with these spaces.
std::string ValidTime(const Duration& time, const TimeUnits& units) {
    // Without this case, a duration of a few seconds would give an empty text.
    if (time.all < kMinute) return fmt::format("{}{}", time.seconds, units.second);
    std::string text;
    // The second space appears only if something is left after the full days: exactly two days
    // give "2d ".
    if (time.days > 0) text = fmt::format("{}{} {}", time.days, units.day, time.all % kDay > 0 ? " " : "");
    if (time.hours > 0) text += fmt::format("{}{} ", time.hours, units.hour);
    if (time.minutes > 0) text += fmt::format("{}{} ", time.minutes, units.minute);
    return text;
}

std::string ApproximatelyTime(const Duration& time, const TimeUnits& units) {
    // Rounds down, so 59 days still show as one month.
    if (time.all >= kMonth) return fmt::format("{}{}", time.all / kMonth, units.month);
    if (time.days > 0) return fmt::format("{}{}", time.days, units.day);
    if (time.hours > 0) return fmt::format("{}{}", time.hours, units.hour);
    if (time.minutes > 0) return fmt::format("{}{}", time.minutes, units.minute);
    return fmt::format("{}{}", time.seconds, units.second);
}

// Shows the largest unit and its direct neighbour. A neighbour of zero is dropped, and smaller
// units are not used instead: 2 days and 30 minutes give "2d".
std::string Time4(const Duration& time, const TimeUnits& units) {
    const auto pair = [](int64_t large, const std::string& unit, int64_t small, const std::string& smallUnit) {
        return small == 0 ? fmt::format("{}{}", large, unit) : fmt::format("{}{} {}{}", large, unit, small, smallUnit);
    };
    if (time.days > 0) return pair(time.days, units.day, time.hours, units.hour);
    if (time.hours > 0) return pair(time.hours, units.hour, time.minutes, units.minute);
    if (time.minutes > 0) return pair(time.minutes, units.minute, time.seconds, units.second);
    return fmt::format("{}{}", time.seconds, units.second);
}

std::string ClockTime(const Duration& time) {
    // Hours appear only when needed: 65 seconds give "01:05". A duration of 25 hours gives
    // "01:00:00", because the day is not carried into the hours.
    if (time.hours > 0) return fmt::format("{:02}:{:02}:{:02}", time.hours, time.minutes, time.seconds);
    return fmt::format("{:02}:{:02}", time.minutes, time.seconds);
}

}  // namespace

std::string Utils::TimeToString(int64_t second, TimeToStringType type, const TimeUnits& units) {
    // Negative durations, such as those of an expired countdown, count as zero.
    const Duration time(std::max<int64_t>(second, 0));
    switch (type) {
        case TimeToStringType::FullTime: return FullTime(time, units);
        case TimeToStringType::ValidTime: return ValidTime(time, units);
        case TimeToStringType::ApproximatelyTime: return ApproximatelyTime(time, units);
        case TimeToStringType::Time4: return Time4(time, units);
        case TimeToStringType::MMSS: {
            // Caps the time at 3,599 seconds, since this style has no place for hours: two hours
            // show as 59 minutes and 59 seconds.
            const Duration shown(std::min(time.all, kHour - 1));
            return fmt::format("{:02}{} {:02}{}", shown.minutes, units.minute, shown.seconds, units.second);
        }
        case TimeToStringType::HHMMSS_NO_UNIT: return ClockTime(time);
    }
    // Reached only for a value outside the enum.
    return "";
}

std::string HotfixUtils::GetLocTime() {
    // Read once, so that the seconds and the milliseconds belong to the same moment.
    const int64_t now = TimeManager::LocalMillisecondTimestamp();
    return fmt::format("{:%Y-%m-%d %H:%M:%S}:{:03}", fmt::gmtime(now / 1000), now % 1000);
}

std::string HotfixUtils::ServerDateText(int64_t utcSeconds) {
    constexpr int64_t kEndOfYear9999 = 253'402'300'799;  // latest date that can be formatted
    // The day of margin leaves room for the time zone's offset, which is added after clamping.
    const int64_t shown = std::clamp<int64_t>(utcSeconds, 0, kEndOfYear9999 - kDay);
    return fmt::format("{:%Y.%m.%d %H:%M}", fmt::gmtime(shown + TimeManager::Instance().TimeZone()));
}
