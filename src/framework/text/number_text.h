// Numbers as texts for the screen: 12,345, 12K, 12M.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Utils {

// Without decimals. A long double holds every 64-bit number exactly.
std::string ToThousand(long double num);

std::string ToKilo(double num, const std::string& unit, std::string_view format = "N0");
std::string ToMillion(double num, const std::string& unit, std::string_view format = "N0");

std::string FormatBytes(int64_t bytes);  // "1.5 MB"; a count below zero is "0 B"

// As it is shown: a whole number, or for a percentage a fraction with two decimals.
float GetRoundToIntFloatValue(float input, bool isPercent);

}  // namespace Utils
