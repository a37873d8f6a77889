/*
 * Checks names against the downloaded words itself, but leaves the replacing of words in texts to
 * MyBadWordProvider, which gets the new list on each load.
 */
#include "services/operator_data/word_filter_backstage_data.h"

#include "base/letters.h"
#include "base/trimmed.h"
#include "platform/bad_word_provider.h"

bool WordFilterBackstageData::IsNameHasBadWords(const std::string& name) const {
    return std::ranges::any_of(mData->bad_words(), [lower = Lower(Letters(name))](const std::string& word) {
        // An empty word must be skipped, since find would match it in every name.
        return !word.empty() && lower.find(Letters(word)) != lower.npos;
    });
}

std::string WordFilterBackstageData::ReplaceAll(const std::string& text) const {
    return MyBadWordProvider::Instance().ReplaceAll(Trimmed(text));
}

void WordFilterBackstageData::OnDataLoaded() {
    MyBadWordProvider::Instance().UpdateBadWords({mData->bad_words().begin(), mData->bad_words().end()});
}
