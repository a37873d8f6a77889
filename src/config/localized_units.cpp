#include "config/localized_units.h"

#include <cmath>

#include "config/localization_manager.h"

std::string HotfixUtils::ToKilo(double num, std::string_view format) {
    return Utils::ToKilo(num, LocalizationManager::Instance().GetLocalizedStringInCommon("LOC_KILO"), format);
}

std::string HotfixUtils::ToMillion(double num, std::string_view format) {
    return Utils::ToMillion(num, LocalizationManager::Instance().GetLocalizedStringInCommon("LOC_MILLION"), format);
}

std::string HotfixUtils::ToKiloOrMillion(double num, double minToKilo, double minToMillion, std::string_view format) {
    num = std::trunc(num);
    if (num >= minToMillion) return ToMillion(num, format);
    if (num >= minToKilo) return ToKilo(num, format);
    return Utils::ToThousand(num);
}

std::string HotfixUtils::TimeToLocString(int64_t second, TimeToStringType type) {
    const auto text = [](const char* key) { return LocalizationManager::Instance().GetLocalizedStringInCommon(key); };
    return Utils::TimeToString(second, type,
                               {text("LOC_MONTH"), text("LOC_D"), text("LOC_H"), text("LOC_M"), text("LOC_S")});
}

std::string HotfixUtils::TimeToStringWithPostfix(int64_t secondsAgo, const std::string& postfix,
                                                 TimeToStringType type) {
    return TimeToLocString(secondsAgo, type) + postfix;
}

std::string ShortAmount(double amount) { return HotfixUtils::ToKiloOrMillion(amount, 10'000, 10'000'000); }
std::string LongAmount(double amount) { return HotfixUtils::ToKiloOrMillion(amount, 1'000'000, INT32_MAX); }
