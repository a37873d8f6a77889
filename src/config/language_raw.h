// The languages that the player can select. The id is a value of E_LANGUAGE.
#pragma once

#include "config/language_columns.h"

struct language_raw : Record<language_raw, language_columns> {
    // The device's language comes first. If it is Chinese, the other variants of Chinese follow.
    static const std::vector<language_raw*>& GetSortedDataList();
    static language_raw* FindWithLangId(int langId);  // langId: a SystemLanguage number
    static language_raw* FindWithId(int rawId) { return GetData(rawId); }
    static language_raw* FindWithIndex(int index) { return GetData(index + 1); }

    int Index() const { return id - 1; }
    bool Enabled() const { return enabled != 0; }
    bool IsChinese() const;
};
