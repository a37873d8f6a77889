#include "services/operator_data/word_filter_backstage_data.h"

#include <algorithm>

bool WordFilterBackstageData::IsNameHasBadWords(std::string name) const {
    std::ranges::transform(name, name.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c; });
    return std::ranges::any_of(mData->bad_words(),
                               [&](const std::string& word) { return name.find(word) != name.npos; });
}
