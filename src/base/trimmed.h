// What somebody has typed, without the blanks around it.
#pragma once

#include <string>
#include <string_view>

inline std::string Trimmed(std::string_view text) {
    // The last two: the blank that does not break, and the wide one that Chinese input methods type.
    constexpr std::string_view kBlanks[] = {" ", "\t", "\r", "\n", "\u00A0", "\u3000"};
    for (size_t before = text.npos; text.size() != before;) {
        before = text.size();
        for (const std::string_view blank : kBlanks) {
            if (text.starts_with(blank)) text.remove_prefix(blank.size());
            if (text.ends_with(blank)) text.remove_suffix(blank.size());
        }
    }
    return std::string(text);
}

inline bool IsBlank(std::string_view text) { return Trimmed(text).empty(); }
