/*
 * Checks the text of durations in each format and of dates at the ends of the range. Both tests
 * are tables, so a new case needs just a new row.
 */
#include "framework/text/time_text.h"

#include <gtest/gtest.h>

namespace {

TEST(TimeText, EveryFormOfADuration) {
    using enum TimeToStringType;
    constexpr int64_t kDay = 86400;
    // ApproximatelyTime counts 30 days as a month, so 60 days give "2M". Time4 shows the largest
    // unit and the next one if it isn't zero: 93784 seconds are 1 day, 2 hours and 184 seconds,
    // hence "1d 2h". MMSS is clamped to the range from 0 to 59m 59s, while HHMMSS_NO_UNIT drops
    // whole days.
    const struct {
        int64_t seconds;
        TimeToStringType type;
        const char* text;
    } cases[] = {
        {3725, FullTime, "1h 02m 05s"},
        {kDay + 61, FullTime, "1d 0h 01m 01s"},
        {45, ValidTime, "45s"},
        {90, ValidTime, "1m "},
        {kDay, ValidTime, "1d "},
        {kDay + 1, ValidTime, "1d  "},
        {kDay + 3661, ValidTime, "1d  1h 1m "},
        {30 * kDay - 1, ApproximatelyTime, "29d"},
        {60 * kDay, ApproximatelyTime, "2M"},
        {3599, ApproximatelyTime, "59m"},
        {59, Time4, "59s"},
        {60, Time4, "1m"},
        {61, Time4, "1m 1s"},
        {3661, Time4, "1h 1m"},
        {kDay + 59, Time4, "1d"},
        {93784, Time4, "1d 2h"},
        {4000, MMSS, "59m 59s"},
        {-5, MMSS, "00m 00s"},
        {3599, HHMMSS_NO_UNIT, "59:59"},
        {kDay + 3600, HHMMSS_NO_UNIT, "01:00:00"},
        {5, TimeToStringType(6), ""},
    };
    for (const auto& [seconds, type, text] : cases)
        EXPECT_EQ(Utils::TimeToString(seconds, type, {"M", "d", "h", "m", "s"}), text)
            << seconds << " as " << static_cast<int>(type);
}

TEST(TimeText, DatesStayWithinTheCalendar) {
    // The first row is formatted in UTC. The extreme values are clamped instead of overflowing in
    // the conversion.
    const std::pair<int64_t, const char*> cases[] = {
        {1'736'935'200, "2025.01.15 10:00"},
        {INT64_MIN, "1970.01.01 00:00"},
        {INT64_MAX, "9999.12.30 23:59"},
    };
    for (const auto& [seconds, text] : cases) EXPECT_EQ(HotfixUtils::ServerDateText(seconds), text);
}

}  // namespace
