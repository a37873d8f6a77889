/*
 * Formats numbers for display, with the HotfixUtils functions adding localized units to those of
 * Utils.
 */
#include "framework/number_text.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "config/localization_manager.h"

// Cuts the fraction off first, so that the format cannot round up: 1234.9 becomes 1,234.
std::string Utils::ToThousand(long double num) { return Format("{0:N0}", std::trunc(num)); }

std::string Utils::ToKilo(double num, const std::string& unit, std::string_view format) {
    // The doubled braces survive the inner formatting, so "N0" yields the pattern "{0:N0}" for the
    // outer one.
    return Format(fmt::format("{{0:{}}}", format), num / 1000) + unit;
}

std::string Utils::ToMillion(double num, const std::string& unit, std::string_view format) {
    return Format(fmt::format("{{0:{}}}", format), num / 1000000) + unit;
}

std::string Utils::FormatBytes(int64_t bytes) {
    // Goes from the largest unit down and takes the first that fits: 1536 is below MB but not
    // below KB, and 1536 / 1024 gives "1.5 KB".
    for (const auto& [unit, size] :
         {std::pair("GB", int64_t{1} << 30), {"MB", int64_t{1} << 20}, {"KB", int64_t{1} << 10}})
        if (bytes >= size) return Format("{0:0.##} {1}", static_cast<double>(bytes) / static_cast<double>(size), unit);
    return Format("{0} B", std::max<int64_t>(bytes, 0));
}

float Utils::GetRoundToIntFloatValue(float input, bool isPercent) {
    // For a percentage 0.126 becomes 12.6, then 13, then 0.13. In the default rounding mode halves
    // go to the even neighbour, so 2.5 gives 2.
    return isPercent ? std::nearbyint(input * 100) * 0.01f : std::nearbyint(input);
}

std::string HotfixUtils::ToKilo(double num, std::string_view format) {
    return Utils::ToKilo(num, LocalizationManager::Instance().GetLocalizedStringInCommon("LOC_KILO"), format);
}

std::string HotfixUtils::ToMillion(double num, std::string_view format) {
    return Utils::ToMillion(num, LocalizationManager::Instance().GetLocalizedStringInCommon("LOC_MILLION"), format);
}

std::string HotfixUtils::ToKiloOrMillion(double num, double minToKilo, double minToMillion, std::string_view format) {
    // Truncating before the comparisons keeps 999.9 below a limit of 1000, so it appears as 999.
    // The limit for millions is tested first because such numbers usually pass the other one too.
    num = std::trunc(num);
    if (num >= minToMillion) return ToMillion(num, format);
    if (num >= minToKilo) return ToKilo(num, format);
    return Utils::ToThousand(num);
}
