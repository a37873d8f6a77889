#include "config/language_raw.h"

#include <algorithm>
#include <tuple>

#include "engine/system_language.h"

namespace {

bool IsChineseLanguage(int language) {
    return language == SystemLanguage::ChineseSimplified || language == SystemLanguage::ChineseTraditional;
}

}  // namespace

const std::vector<language_raw*>& language_raw::GetSortedDataList() {
    static std::vector<language_raw*> sorted;
    static const std::vector<language_raw*>* sortedFrom = nullptr;
    if (sortedFrom == &GetDataList()) return sorted;
    sorted = GetDataList();
    sortedFrom = &GetDataList();
    const int device = GetSystemLanguage();
    std::ranges::sort(sorted, {}, [device](const language_raw* row) {
        const int group = row->language_id == device ? 0 : IsChineseLanguage(device) && row->IsChinese() ? 1 : 2;
        return std::tuple(group, row->id);
    });
    return sorted;
}

language_raw* language_raw::FindWithLangId(int langId) {
    const auto& languages = GetSortedDataList();
    const auto found = std::ranges::find(languages, langId, &language_raw::language_id);
    return found == languages.end() ? nullptr : *found;
}

bool language_raw::IsChinese() const { return IsChineseLanguage(language_id); }
