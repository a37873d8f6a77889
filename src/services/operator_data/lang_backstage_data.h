// Texts that the operators publish, in all languages.
#pragma once

#include <unordered_map>
#include <vector>

#include "config/localization_manager.h"
#include "protocol/operator_data/language_and_device_config.pb.h"
#include "services/operator_data/backstage_data.h"

class LangBackstageData : public BackstageData<protocol::LangListData> {
public:
    std::string VersionJsonKey() const override { return "lang_ver"; }

    // Returns the English text if the language has none, and the id if there is no text.
    std::string GetLocalizationString(E_LANGUAGE lang, const std::string& locId) const;

protected:
    std::string GetDataFileName(const std::string& version) const override;
    std::string SerializationKey() const override;
    void OnDataLoaded() override;

private:
    std::unordered_map<std::string, const protocol::OneLangData*> mLocStringList;
};

std::string FindPublishedText(const std::string& locId);  // in the current language

template <class... Args>
std::string GetBackendLocalizedString(const std::string& locId, const Args&... args) {
    return Format(FindPublishedText(locId), args...);
}
