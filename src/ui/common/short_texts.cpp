/*
 * Turns amounts and times into texts through shared helpers, with the limits and patterns fixed
 * here.
 */
#include "ui/common/short_texts.h"

#include <date/date.h>

#include "config/localized_units.h"
#include "framework/time_manager.h"

std::string ShortAmount(int64_t amount) {
    return HotfixUtils::ToKiloOrMillion(static_cast<double>(amount), 10'000, 10'000'000);
}

// The second limit is where millions would begin, so amounts below 2,147,483,647 stay in
// thousands.
std::string LongAmount(int64_t amount) {
    return HotfixUtils::ToKiloOrMillion(static_cast<double>(amount), 1'000'000, INT32_MAX);
}

std::string DurationText(int64_t seconds) { return HotfixUtils::TimeToLocString(seconds, TimeToStringType::Time4); }

std::string DateText(int64_t timestamp) {
    return date::format("%Y.%m.%d %H:%M", TimeManager::Instance().SecondsToTimeZoneDateTime(timestamp));
}
