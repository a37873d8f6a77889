// Formats numbers for display: 12,345, 12K, 12M.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Utils {

// Returns "12,345". Takes a long double, because it represents every 64-bit number exactly.
std::string ToThousand(long double num);

std::string ToKilo(double num, const std::string& unit, std::string_view format = "N0");
std::string ToMillion(double num, const std::string& unit, std::string_view format = "N0");

std::string FormatBytes(int64_t bytes);  // "1.5 MB"; negative counts give "0 B"

// Rounds to a whole number, or to two decimals for a percentage.
float GetRoundToIntFloatValue(float input, bool isPercent);

}  // namespace Utils
