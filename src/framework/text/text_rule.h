// Checks a text's length, and its entire content against a regular expression.
#pragma once

#include <memory>
#include <string>
#include <string_view>

struct pcre2_real_code_8;

class TextRule {
public:
    TextRule(const std::string& regularExpression, int least, int most);  // lengths in UTF-16 units
    bool Allows(std::string_view text) const;

private:
    std::shared_ptr<pcre2_real_code_8> mCode;
    int mLeast, mMost;
};
