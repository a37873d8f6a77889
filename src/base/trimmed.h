// Removes white space around texts that players have typed.
#pragma once

#include <string>
#include <string_view>

inline std::string Trimmed(std::string_view text) {
    // The last two are the non-breaking space and the wide space of Chinese input methods.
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
