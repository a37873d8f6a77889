#include "config/localization_manager.h"

#include "base/log.h"
#include "config/crews_set_info_raw.h"
#include "config/l_common_raw.h"
#include "config/l_crew_raw.h"
#include "config/language_raw.h"
#include "engine/preferences.h"
#include "engine/ui/texts.h"

#include <algorithm>

namespace {

void BreakLines(std::string& text) {
    for (size_t at = 0; (at = text.find("\\n", at)) != text.npos; ++at) text.replace(at, 2, "\n");
}

}  // namespace

std::string LocalizationManager::CurrentLanguageStrLower() const { return Lower(CurrentLanguageStr()); }

int LocalizationManager::GetDefaultLanguageRawId() {
    for (const language_raw* row : language_raw::GetSortedDataList())
        if (row->Enabled() && row->language_id == GetSystemLanguage()) return row->id;
    return static_cast<int>(E_LANGUAGE::EN);
}

void LocalizationManager::InitCurrentLanguage() {
    int language = GetDefaultLanguageRawId();
    Preferences& preferences = Preferences::Instance();
    if (preferences.HasKey(PreferredLanguageKey)) {
        const int chosen = preferences.GetInt(PreferredLanguageKey);
        if (language_raw::GetData(chosen)) {
            language = chosen;
        } else {
            preferences.DeleteKey(PreferredLanguageKey);
            preferences.Save();
        }
    }
    SetCurrentLanguage(E_LANGUAGE(language));
}

bool LocalizationManager::SetCurrentLanguage(E_LANGUAGE lang) {
    const language_raw* row = language_raw::GetData(static_cast<int>(lang));
    if (!row || !row->Enabled()) return false;
    CurrentLanguage = lang;
    SystemLanguage = row->language_id;
    Clear();
    SaveCurrentLanguage();
    ui::Texts::Instance().onLanguageChanged.Raise();
    return true;
}

void LocalizationManager::SaveCurrentLanguage() const {
    Preferences::Instance().SetInt(PreferredLanguageKey, static_cast<int>(CurrentLanguage));
    Preferences::Instance().Save();
}

bool LocalizationManager::CanBoldVertice() const {
    switch (CurrentLanguage) {
        case E_LANGUAGE::CHS:
        case E_LANGUAGE::CHT:
        case E_LANGUAGE::JA:
        case E_LANGUAGE::KO: return false;
        default: return true;
    }
}

std::string LocalizationManager::GetSystemErrorLoc(protocol::RetCode retCode) {
    return retCode == protocol::RcBan ? "LOC_SERVER_ERROR_BAN" : "LOC_SYSTEM_ERROR_MSG";
}

std::string LocalizationManager::GetLocalizedCrewSetString(int setType) {
    if (setType == crews_set_info_raw::ACCESSORY_SET_TYPE_START) return "";
    return GetLocalizedString<l_crew_raw>(fmt::format("LOC_CREW_SET_{}", setType));
}

std::string LocalizationManager::GetLocalizedStringInCommon(const std::string& locId) {
    return GetLocalizedString<l_common_raw>(locId);
}

std::string LocalizationManager::Find(const ConfigTable& table, const std::string& locId) {
    if (locId.empty()) {
        LogError("[LocalizationManager] locId is null");
        return "";
    }
    auto texts = mLocDictList.find(&table);
    if (texts == mLocDictList.end()) {
        if (!RunAndLogErrors([&] { texts = mLocDictList.emplace(&table, LoadData(table)).first; })) {
            LogError("[LocalizationManager] LoadData/{} failed! Lang:{} LocID:{}", table.name, CurrentLanguageStr(),
                     locId);
            return "";
        }
    }
    const auto found = texts->second.find(locId);
    if (found != texts->second.end()) return found->second;
    LogError("[LocalizationManager] mLocDictList/{}/{} not found or null! Lang:{}", table.name, locId,
             CurrentLanguageStr());
    return locId;
}

// Skips the columns of all other languages, because there are many texts.
LocalizationManager::Texts LocalizationManager::LoadData(const ConfigTable& table) const {
    static const std::string kNone = "NULL";  // marks rows without an English text; empty texts are valid
    struct Row {
        std::string id, english = kNone, text;
    };
    const std::string language = CurrentLanguageStrLower();
    ConfigTable columns{
        table.name,
        {{"id", ConfigColumn::Text, offsetof(Row, id)}, {"en", ConfigColumn::Text, offsetof(Row, english)}}};
    if (CurrentLanguage != E_LANGUAGE::EN)
        columns.columns.push_back({language.c_str(), ConfigColumn::Text, offsetof(Row, text)});

    std::vector<Row> rows;
    ReadRows(columns, "", [&] { return &rows.emplace_back(); });
    Texts texts;
    texts.reserve(rows.size());
    for (Row& row : rows) {
        if (row.text.empty() && row.english == kNone) continue;
        std::string& text = row.text.empty() ? row.english : row.text;
        BreakLines(text);
        if (!texts.emplace(row.id, std::move(text)).second)
            throw std::runtime_error(fmt::format("{} has two texts {}", table.name, row.id));
    }
    return texts;
}
