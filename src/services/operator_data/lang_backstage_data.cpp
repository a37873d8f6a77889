/*
 * Finds published texts by id through an index that points into the downloaded message. File name
 * and storage key both contain the current language, which keeps the data of different languages
 * apart.
 */
#include "services/operator_data/lang_backstage_data.h"

#include "services/operator_data/backstage_data_manager.h"

namespace {

std::string Language() { return LocalizationManager::Instance().CurrentLanguageStrLower(); }

}  // namespace

std::string LangBackstageData::GetDataFileName(const std::string& version) const {
    return fmt::format("lang_list_{}_{}.data", Language(), version);
}

std::string LangBackstageData::SerializationKey() const {
    return IBackstageData::SerializationKey() + "_" + Language();
}

void LangBackstageData::OnDataLoaded() {
    mLocStringList.clear();
    // The index stores pointers into mData, so it must be rebuilt with every load. If an id occurs
    // twice, the later text wins.
    for (const auto& text : mData->data()) mLocStringList[text.loc_id()] = &text;
}

std::string LangBackstageData::GetLocalizationString(E_LANGUAGE lang, const std::string& locId) const {
    const auto found = mLocStringList.find(locId);
    if (found == mLocStringList.end()) return locId;
    const auto& texts = found->second->content();
    // The enum counts from 1 and the texts from 0: value 3 reads texts[2]. Value 0 gives -1, which
    // the range check sends to the fallback.
    const int index = static_cast<int>(lang) - 1;
    if (index >= 0 && index < texts.size() && !texts[index].empty()) return texts[index];
    return lang == E_LANGUAGE::EN || texts.empty() ? "" : texts[0];
}

std::string FindPublishedText(const std::string& locId) {
    const auto& texts = BackstageDataManager::Instance().GetData<LangBackstageData>();
    return texts.GetLocalizationString(LocalizationManager::Instance().CurrentLanguage, locId);
}
