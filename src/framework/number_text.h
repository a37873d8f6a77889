// Numbers as texts for the screen: 12,345, 12K, 12M.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// "1.5 KB"; a count below zero is "0 B".
std::string FormatBytes(int64_t bytes);

namespace Utils {

// Without decimals. A long double holds every 64-bit number exactly.
std::string ToThousand(long double num);

std::string ToKilo(double num, const std::string& unit, std::string_view format = "N0");
std::string ToMillion(double num, const std::string& unit, std::string_view format = "N0");

std::string FormatBytes(int64_t bytes);  // 1.5 MB

// As it is shown: a whole number, or for a percentage a fraction with two decimals.
float GetRoundToIntFloatValue(float input, bool isPercent);

}  // namespace Utils

namespace HotfixUtils {

// With the units of the player's language.
std::string ToKilo(double num, std::string_view format = "N0");
std::string ToMillion(double num, std::string_view format = "N0");

// In full below minToKilo, in thousands below minToMillion.
std::string ToKiloOrMillion(double num, double minToKilo, double minToMillion, std::string_view format = "N0");

}  // namespace HotfixUtils
