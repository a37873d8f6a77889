#include "services/operator_data/word_filter_backstage_data.h"

#include <algorithm>

#include "base/text.h"

bool WordFilterBackstageData::IsNameHasBadWords(const std::string& name) const {
    return std::ranges::any_of(mData->bad_words(), [lower = Lower(name)](const std::string& word) {
        return !word.empty() && lower.find(word) != lower.npos;
    });
}

std::string WordFilterBackstageData::ReplaceAll(const std::string& text) const {
    const std::string lower = Lower(text);
    std::vector<bool> isBad(text.size());
    for (const std::string& published : mData->bad_words()) {
        const std::string word = Lower(published);
        for (size_t at = 0; !word.empty() && (at = lower.find(word, at)) != lower.npos; ++at)
            std::fill_n(isBad.begin() + static_cast<ptrdiff_t>(at), word.size(), true);
    }
    const char* const kSpace = " \t\r\n";
    const size_t end = text.find_last_not_of(kSpace) + 1;
    std::string clean;
    for (size_t i = std::min(text.find_first_not_of(kSpace), end); i < end; ++i) {
        const bool isFirstByte = (text[i] & 0xC0) != 0x80;
        if (!isBad[i]) clean += text[i];
        else if (isFirstByte) clean += '*';
    }
    return clean;
}
