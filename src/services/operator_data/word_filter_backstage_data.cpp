#include "services/operator_data/word_filter_backstage_data.h"

#include <algorithm>

#include "base/text.h"
#include "platform/bad_word_provider.h"

bool WordFilterBackstageData::IsNameHasBadWords(const std::string& name) const {
    return std::ranges::any_of(mData->bad_words(), [lower = Lower(name)](const std::string& word) {
        return !word.empty() && lower.find(word) != lower.npos;
    });
}

std::string WordFilterBackstageData::ReplaceAll(const std::string& text) const {
    const char* const kSpace = " \t\r\n";
    const size_t end = text.find_last_not_of(kSpace) + 1, begin = std::min(text.find_first_not_of(kSpace), end);
    return MyBadWordProvider::Instance().ReplaceAll(std::string_view(text).substr(begin, end - begin));
}

void WordFilterBackstageData::OnDataLoaded() {
    MyBadWordProvider::Instance().UpdateBadWords({mData->bad_words().begin(), mData->bad_words().end()});
}
