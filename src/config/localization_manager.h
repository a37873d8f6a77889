// Looks up displayed texts by key in the current language.
#pragma once

#include "base/names.h"
#include "base/singleton.h"
#include "base/task.h"
#include "base/text.h"
#include "config/record.h"
#include "engine/system_language.h"
#include "protocol/ret_code.pb.h"

#include <string>
#include <unordered_map>

// The lower-case name is the language's column in the text tables, the value its row in the language table.
ENUM(E_LANGUAGE, EN = 1, CHS, CHT, DE, JA, KO, FR, IT, ES, RU, PT)

class LocalizationManager : public Singleton<LocalizationManager>, public Tracked {
public:
    static constexpr const char* PreferredLanguageKey = "LOC_LANGUAGE";  // key in the device's preferences

    E_LANGUAGE CurrentLanguage = E_LANGUAGE::EN;
    int SystemLanguage = SystemLanguage::English;  // the current language as a number of the enumeration SystemLanguage
    std::string CurrentLanguageStr() const { return EnumName(CurrentLanguage); }
    std::string CurrentLanguageStrLower() const;

    void InitCurrentLanguage();                // the player's choice, otherwise the device's language
    bool SetCurrentLanguage(E_LANGUAGE lang);  // false if the language isn't available; updates all open texts
    static int GetDefaultLanguageRawId();      // the device's language if available, otherwise English
    bool CanBoldVertice() const;               // whether bold text is readable in the current language

    // Loads the fonts that FontsConfig.asset lists for the current language.
    Task<> InitFont();

    // Table: one of the l_… tables. Returns the key if it has no text.
    template <class Table>
    std::string GetLocalizedString(const std::string& locId) {
        return Find(Table::kTable, locId);
    }

    std::string GetLocalizedStringInCommon(const std::string& locId);

    template <class Table, class... Args>
    std::string GetLocalizedStringWithParameters(const std::string& locId, const Args&... args) {
        return Format(Find(Table::kTable, locId), args...);
    }

    static std::string GetSystemErrorLoc(protocol::RetCode retCode);  // key of the message for the player
    std::string GetLocalizedCrewSetString(int setType);               // empty for accessories that belong to no set

    // Call this after a change of language or configuration database.
    void Clear() { mLocDictList.clear(); }

private:
    using Texts = std::unordered_map<std::string, std::string>;

    std::string Find(const ConfigTable& table, const std::string& locId);
    Texts LoadData(const ConfigTable& table) const;
    void SaveCurrentLanguage() const;

    std::unordered_map<const ConfigTable*, Texts> mLocDictList;
};
