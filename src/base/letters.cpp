#include "base/letters.h"

#include <utf8.h>

#include <iterator>
#include <locale>

std::u32string Letters(std::string_view text) {
    const std::string valid = utf8::replace_invalid(std::string(text));
    std::u32string letters;
    utf8::utf8to32(valid.begin(), valid.end(), std::back_inserter(letters));
    return letters;
}

std::u32string Lower(std::u32string letters) {
    static const std::locale unicode("C.UTF-8");
    for (char32_t& letter : letters) letter = std::tolower(static_cast<wchar_t>(letter), unicode);
    return letters;
}
