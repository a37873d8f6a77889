#include "framework/text/name_rules.h"

#include "framework/text/text_rule.h"

namespace {

// Latin, Chinese, Hiragana, Katakana, Hangul, Cyrillic
const std::string kLetters =
    R"(\xBF-\xFF\x{4E00}-\x{9FFF}\x{3040}-\x{309F}\x{30A0}-\x{30FF}\x{AC00}-\x{D7AF}\x{0400}-\x{04FF}A-Za-z0-9)";

TextRule MadeOf(const std::string& characters, int least, int most) { return {"[" + characters + "]*", least, most}; }

}  // namespace

bool Utils::IsValidPlayerName(std::string_view name) {
    static const TextRule rule = MadeOf(kLetters + " ", 3, 15);
    return rule.Allows(name);
}

bool Utils::IsValidFleetName(std::string_view name) {
    static const TextRule rule = MadeOf(kLetters + " ", 4, 21);
    return rule.Allows(name);
}

bool Utils::IsValidFleetTag(std::string_view tag) {
    static const TextRule rule = MadeOf(kLetters, 2, 4);
    return rule.Allows(tag);
}

bool Utils::IsValidFleetDesc(std::string_view text) {
    // Fleet texts may also contain symbols such as ① and Ⅲ, and rare Chinese characters.
    static const TextRule rule = MadeOf(kLetters + R"( \W\p{Nl}\p{No}\x{10000}-\x{10FFFF})", 1, 120);
    return rule.Allows(text);
}
