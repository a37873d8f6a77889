/*
 * Checks names and texts typed by players against a set of allowed characters and a range of
 * lengths. Each validator owns one Rule, which compiles its pattern when the validator is first
 * called and keeps it for later calls. The validators do not trim, so outer spaces count towards
 * the length unless Trimmed has removed them.
 */
#include "framework/name_rules.h"

// Must precede the include: it makes the pcre2 names without a suffix stand for the 8-bit
// functions, which take UTF-8.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <memory>
#include <string>

#include "base/text.h"

namespace {

// Latin, Chinese, Hiragana, Katakana, Hangul, Cyrillic
const std::string kLetters =
    R"(\xBF-\xFF\x{4E00}-\x{9FFF}\x{3040}-\x{309F}\x{30A0}-\x{30FF}\x{AC00}-\x{D7AF}\x{0400}-\x{04FF}A-Za-z0-9)";

class Rule {
public:
    // The characters as a class of a regular expression.
    Rule(const std::string& characters, int least, int most) : mLeast(least), mMost(most) {
        // The star accepts any length, even zero; the limits are checked in Allows. Both anchor
        // options make the class cover the whole text, so one foreign character is enough to
        // refuse it.
        const std::string pattern = "[" + characters + "]*";
        int error = 0;
        size_t position = 0;
        mCode.reset(pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.data()), pattern.size(),
                                  PCRE2_UTF | PCRE2_UCP | PCRE2_ANCHORED | PCRE2_ENDANCHORED, &error, &position,
                                  nullptr));
    }

    bool Allows(std::string_view text) const {
        // Counts UTF-16 units, not bytes: three Chinese characters take nine bytes in UTF-8 but
        // count as 3, enough for a player name.
        const int length = Utf16Length(text);
        if (length < mLeast || length > mMost) return false;
        const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> match(
            pcre2_match_data_create(1, nullptr), pcre2_match_data_free);
        // Negative results cover both a mismatch and an error such as malformed UTF-8, so either
        // one refuses the text.
        return pcre2_match(mCode.get(), reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), 0, 0, match.get(),
                           nullptr) >= 0;
    }

private:
    struct Free {
        void operator()(pcre2_code* code) const { pcre2_code_free(code); }
    };

    std::unique_ptr<pcre2_code, Free> mCode;
    int mLeast, mMost;
};

}  // namespace

std::string Utils::Trimmed(std::string_view typed) {
    // For "  ab " the first kept position is 2 and the last is 3, so 3 + 1 - 2 = 2 characters
    // remain. A text of blanks alone gives an empty string.
    const size_t first = typed.find_first_not_of(" \t\n");
    return first == typed.npos ? "" : std::string(typed.substr(first, typed.find_last_not_of(" \t\n") + 1 - first));
}

bool Utils::IsValidPlayerName(std::string_view name) {
    static const Rule rule(kLetters + " ", 3, 15);
    return rule.Allows(name);
}

bool Utils::IsValidFleetName(std::string_view name) {
    static const Rule rule(kLetters + " ", 4, 21);
    return rule.Allows(name);
}

bool Utils::IsValidFleetTag(std::string_view tag) {
    static const Rule rule(kLetters, 2, 4);
    return rule.Allows(tag);
}

bool Utils::IsValidFleetDesc(std::string_view text) {
    // \W adds punctuation, line breaks and symbols. Letters of scripts outside kLetters, such as
    // Greek, are still refused, and so is the underscore, which counts as a word character.
    static const Rule rule(kLetters + R"( \W)", 1, 120);
    return rule.Allows(text);
}
