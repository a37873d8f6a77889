/*
 * Turns the locale from the environment into a language number, and a number into a name. The
 * number is an index into two parallel tables, so a new entry must go to the same place in both
 * and leave the ids in the header valid. Chinese is decided before the search, because its two
 * scripts have numbers after the last code.
 */
#include "engine/system_language.h"

#include <cstdlib>
#include <string_view>

namespace {

constexpr std::string_view kCodes[] = {"af", "ar", "eu", "be", "bg", "ca", "zh", "cs", "da", "nl",
                                       "en", "et", "fo", "fi", "fr", "de", "el", "he", "hu", "is",
                                       "id", "it", "ja", "ko", "lv", "lt", "no", "pl", "pt", "ro",
                                       "ru", "sh", "sk", "sl", "es", "sv", "th", "tr", "uk", "vi"};

// The first 40 names match kCodes by index; 40, 41 and 42 have no code.
constexpr const char* kNames[] = {
    "Afrikaans",  "Arabic",   "Basque",  "Belarusian",    "Bulgarian",  "Catalan",           "Chinese",
    "Czech",      "Danish",   "Dutch",   "English",       "Estonian",   "Faroese",           "Finnish",
    "French",     "German",   "Greek",   "Hebrew",        "Hungarian",  "Icelandic",         "Indonesian",
    "Italian",    "Japanese", "Korean",  "Latvian",       "Lithuanian", "Norwegian",         "Polish",
    "Portuguese", "Romanian", "Russian", "SerboCroatian", "Slovak",     "Slovenian",         "Spanish",
    "Swedish",    "Thai",     "Turkish", "Ukrainian",     "Vietnamese", "ChineseSimplified", "ChineseTraditional",
    "Unknown"};

// Such as "zh_CN.UTF-8".
std::string_view Locale() {
    // A variable that is set but empty is passed over like a missing one.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) return value;
    return "";
}

}  // namespace

int GetSystemLanguage() {
    const std::string_view locale = Locale();
    if (locale.starts_with("zh_CN") || locale.starts_with("zh_SG")) return SystemLanguage::ChineseSimplified;
    if (locale.starts_with("zh")) return SystemLanguage::ChineseTraditional;
    // "de_DE.UTF-8" is cut to "de", index 15; "C" matches nothing and gives Unknown.
    for (int number = 0; number < static_cast<int>(std::size(kCodes)); ++number)
        if (locale.substr(0, locale.find_first_of("_.@")) == kCodes[number]) return number;
    return SystemLanguage::Unknown;
}

const char* NameOfSystemLanguage(int language) {
    return kNames[language >= 0 && language < SystemLanguage::Unknown ? language : SystemLanguage::Unknown];
}
