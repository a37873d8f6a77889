// When events begin and end, as their screens tell it.
#pragma once

#include <date/date.h>

#include <algorithm>
#include <string>

#include "config/localized_units.h"
#include "framework/time_manager.h"

inline std::string TimeLeftText(int64_t seconds) {
    return HotfixUtils::TimeToLocString(std::max<int64_t>(seconds, 0), TimeToStringType::Time4);
}

inline std::string EventDateText(uint32_t seconds) {
    return date::format("%Y.%m.%d %H:%M", TimeManager::Instance().SecondsToTimeZoneDateTime(seconds));
}
