// Amounts, durations and dates as the windows write them.
#pragma once

#include <cstdint>
#include <string>

std::string ShortAmount(int64_t amount);    // "9,999", "10K", "10M"
std::string LongAmount(int64_t amount);     // "999,999", "1,000K": where there is more room
std::string DurationText(int64_t seconds);  // "2d 3h"; "0s" for less than none
std::string DateText(int64_t timestamp);    // "2024.05.17 09:30", by the player's clock
