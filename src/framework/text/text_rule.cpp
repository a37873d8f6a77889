/*
 * Compiles a pattern once and then tests texts against it, after a cheaper check of their length.
 */
#include "framework/text/text_rule.h"

// Must precede the include, which uses it to select the 8-bit functions.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include "base/text.h"

TextRule::TextRule(const std::string& regularExpression, int least, int most) : mLeast(least), mMost(most) {
    int error = 0;
    size_t position = 0;
    // Anchoring both ends makes the pattern cover the entire text, not just a part.
    mCode.reset(pcre2_compile(reinterpret_cast<PCRE2_SPTR>(regularExpression.data()), regularExpression.size(),
                              PCRE2_UTF | PCRE2_UCP | PCRE2_ANCHORED | PCRE2_ENDANCHORED, &error, &position, nullptr),
                pcre2_code_free);
}

bool TextRule::Allows(std::string_view text) const {
    // Characters above U+FFFF count as two.
    const int length = Utf16Length(text);
    if (length < mLeast || length > mMost) return false;
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> match(pcre2_match_data_create(1, nullptr),
                                                                                    pcre2_match_data_free);
    // Errors such as invalid UTF-8 are negative too, so they refuse the text like a mismatch does.
    return pcre2_match(mCode.get(), reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), 0, 0, match.get(),
                       nullptr) >= 0;
}
