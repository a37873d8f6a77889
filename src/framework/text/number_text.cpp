/*
 * Turns numbers into display text through the format strings of base/text.h, and rounds values for
 * display.
 */
#include "framework/text/number_text.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"

// Truncates first, because N0 alone would round 1999.9 up to 2,000.
std::string Utils::ToThousand(long double num) { return Format("{0:N0}", std::trunc(num)); }

std::string Utils::ToKilo(double num, const std::string& unit, std::string_view format) {
    // Doubled braces yield literal ones: "N0" becomes "{0:N0}".
    return Format(fmt::format("{{0:{}}}", format), num / 1000) + unit;
}

std::string Utils::ToMillion(double num, const std::string& unit, std::string_view format) {
    return Format(fmt::format("{{0:{}}}", format), num / 1000000) + unit;
}

std::string Utils::FormatBytes(int64_t bytes) {
    // The largest unit comes first, so the first match wins: 1536 gives "1.5 KB".
    for (const auto& [unit, size] :
         {std::pair("GB", int64_t{1} << 30), {"MB", int64_t{1} << 20}, {"KB", int64_t{1} << 10}})
        if (bytes >= size) return Format("{0:0.##} {1}", static_cast<double>(bytes) / static_cast<double>(size), unit);
    return Format("{0} B", std::max<int64_t>(bytes, 0));
}

float Utils::GetRoundToIntFloatValue(float input, bool isPercent) {
    // Halves go to the even neighbour by default: 2.5 gives 2.
    return isPercent ? std::nearbyint(input * 100) * 0.01f : std::nearbyint(input);
}
