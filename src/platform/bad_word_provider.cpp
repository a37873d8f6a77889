#include "platform/bad_word_provider.h"

#include <algorithm>

#include "base/text.h"

void MyBadWordProvider::UpdateBadWords(std::vector<std::string> badWords) {
    mWords = std::move(badWords);
    std::erase(mWords, "");
    for (std::string& word : mWords) word = Lower(word);
}

std::string MyBadWordProvider::ReplaceAll(std::string_view text) const {
    const std::string lower = Lower(std::string(text));
    std::vector<bool> isBad(text.size());
    for (const std::string& word : mWords)
        for (size_t at = 0; (at = lower.find(word, at)) != lower.npos; ++at)
            std::fill_n(isBad.begin() + static_cast<ptrdiff_t>(at), word.size(), true);
    std::string clean;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool isFirstByte = (text[i] & 0xC0) != 0x80;
        if (!isBad[i]) clean += text[i];
        else if (isFirstByte) clean += '*';
    }
    return clean;
}
