// Every text that the player reads, looked up by its key in the current language.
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

// The name in lower case is the language's column in the text tables, the value its row in the table of languages.
ENUM(E_LANGUAGE, EN = 1, CHS, CHT, DE, JA, KO, FR, IT, ES, RU, PT)

class LocalizationManager : public Singleton<LocalizationManager>, public Tracked {
public:
    static constexpr const char* PreferredLanguageKey = "LOC_LANGUAGE";  // in the device's preferences

    E_LANGUAGE CurrentLanguage = E_LANGUAGE::EN;
    int SystemLanguage = SystemLanguage::English;  // the same, as devices number it
    std::string CurrentLanguageStr() const { return EnumName(CurrentLanguage); }
    std::string CurrentLanguageStrLower() const;

    void InitCurrentLanguage();                // the one that the player has chosen, or the device's
    bool SetCurrentLanguage(E_LANGUAGE lang);  // false for one that is not offered; all open texts change with it
    static int GetDefaultLanguageRawId();      // the device's, if it is offered
    bool CanBoldVertice() const;               // whether its letters stay readable in bold

    // Loads the fonts of the current language, as FontsConfig.asset tells. What is missing is logged.
    Task<> InitFont();

    // Table is one of the l_… tables. A key that it lacks is shown as it is.
    template <class Table>
    std::string GetLocalizedString(const std::string& locId) {
        return Find(Table::kTable, locId);
    }

    std::string GetLocalizedStringInCommon(const std::string& locId);

    template <class Table, class... Args>
    std::string GetLocalizedStringWithParameters(const std::string& locId, const Args&... args) {
        return Format(Find(Table::kTable, locId), args...);
    }

    static std::string GetSystemErrorLoc(protocol::RetCode retCode);  // the key of what to tell the player
    std::string GetLocalizedCrewSetString(int setType);               // empty for crews that belong to no set

    // For another language, or a new configuration database.
    void Clear() { mLocDictList.clear(); }

private:
    using Texts = std::unordered_map<std::string, std::string>;

    std::string Find(const ConfigTable& table, const std::string& locId);
    Texts LoadData(const ConfigTable& table) const;
    void SaveCurrentLanguage() const;

    std::unordered_map<const ConfigTable*, Texts> mLocDictList;
};
