// What somebody has typed, without the blanks around it.
#pragma once

#include <string>

inline std::string Trimmed(const std::string& text) {
    constexpr const char* kBlanks = " \t\n";
    const size_t first = text.find_first_not_of(kBlanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(kBlanks) + 1 - first);
}
