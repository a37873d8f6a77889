// Formats numbers and durations with the units of the player's language: 12K, 2d 3h.
#pragma once

#include "framework/text/number_text.h"
#include "framework/text/time_text.h"

namespace HotfixUtils {

// Returns 82K or 5M in English; Chinese counts in ten thousands.
std::string ToKilo(double num, std::string_view format = "N0");
std::string ToMillion(double num, std::string_view format = "N0");

// Unabbreviated below minToKilo, in thousands below minToMillion.
std::string ToKiloOrMillion(double num, double minToKilo, double minToMillion, std::string_view format = "N0");

// Negative durations count as 0.
std::string TimeToLocString(int64_t second, TimeToStringType type = TimeToStringType::Time4);
std::string TimeToStringWithPostfix(int64_t secondsAgo, const std::string& postfix, TimeToStringType type);

}  // namespace HotfixUtils

std::string ShortAmount(double amount);  // "9,999", "10K", "10M"
std::string LongAmount(double amount);   // "999,999", "1,000K"
