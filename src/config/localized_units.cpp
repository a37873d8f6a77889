#include "config/localized_units.h"

#include <cmath>

#include "base/text.h"
#include "config/loc.h"

namespace {

// Chinese counts in ten thousands instead of thousands.
bool CountsInTenThousands() { return Loc("LOC_KILO") == "万"; }

std::string InTenThousands(double num) {
    if (num < 1e4) return Utils::ToThousand(num);
    const bool isLarge = num >= 99'995'000;  // would be rounded to 10000 ten thousands, so use the next unit
    const double count = num / (isLarge ? 1e8 : 1e4);
    return Format(count < 10    ? "{0:0.##}"
                  : count < 100 ? "{0:0.#}"
                                : "{0:0}",
                  count) +
           Loc(isLarge ? "LOC_MILLION" : "LOC_KILO");
}

}  // namespace

std::string HotfixUtils::ToKilo(double num, std::string_view format) {
    return CountsInTenThousands() ? InTenThousands(num) : Utils::ToKilo(num, Loc("LOC_KILO"), format);
}

std::string HotfixUtils::ToMillion(double num, std::string_view format) {
    return CountsInTenThousands() ? InTenThousands(num) : Utils::ToMillion(num, Loc("LOC_MILLION"), format);
}

std::string HotfixUtils::ToKiloOrMillion(double num, double minToKilo, double minToMillion, std::string_view format) {
    num = std::trunc(num);
    if (num >= minToMillion) return ToMillion(num, format);
    if (num >= minToKilo) return ToKilo(num, format);
    return Utils::ToThousand(num);
}

std::string HotfixUtils::TimeToLocString(int64_t second, TimeToStringType type) {
    return Utils::TimeToString(second, type,
                               {Loc("LOC_MONTH"), Loc("LOC_D"), Loc("LOC_H"), Loc("LOC_M"), Loc("LOC_S")});
}

std::string HotfixUtils::TimeToStringWithPostfix(int64_t secondsAgo, const std::string& postfix,
                                                 TimeToStringType type) {
    return TimeToLocString(secondsAgo, type) + postfix;
}

std::string ShortAmount(double amount) { return HotfixUtils::ToKiloOrMillion(amount, 10'000, 10'000'000); }
std::string LongAmount(double amount) { return HotfixUtils::ToKiloOrMillion(amount, 1'000'000, INT32_MAX); }
