// Whether a text is of a form, as a whole, and of a length.
#pragma once

#include <memory>
#include <string>
#include <string_view>

struct pcre2_real_code_8;

class TextRule {
public:
    TextRule(const std::string& regularExpression, int least, int most);  // UTF-16 units
    bool Allows(std::string_view text) const;

private:
    std::shared_ptr<pcre2_real_code_8> mCode;
    int mLeast, mMost;
};
