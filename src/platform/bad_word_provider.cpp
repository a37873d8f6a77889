#include "platform/bad_word_provider.h"

#include <utf8.h>

#include <algorithm>
#include <iterator>

#include "base/letters.h"

void MyBadWordProvider::UpdateBadWords(const std::vector<std::string>& badWords) {
    mWords.clear();
    for (const std::string& word : badWords)
        if (!word.empty()) mWords.push_back(Lower(Letters(word)));
}

std::string MyBadWordProvider::ReplaceAll(std::string_view text) const {
    std::u32string letters = Letters(text);
    const std::u32string lower = Lower(letters);
    for (const std::u32string& word : mWords)
        for (size_t at = 0; (at = lower.find(word, at)) != lower.npos; ++at)
            std::fill_n(letters.begin() + static_cast<ptrdiff_t>(at), word.size(), U'*');
    std::string clean;
    utf8::utf32to8(letters.begin(), letters.end(), std::back_inserter(clean));
    return clean;
}
