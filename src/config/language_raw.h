// The languages that the player can choose. The id is a value of E_LANGUAGE.
#pragma once

#include "config/language_columns.h"

struct language_raw : Record<language_raw, language_columns> {
    // The device's language comes first, then the other Chinese ones if that is Chinese, then the rest.
    static const std::vector<language_raw*>& GetSortedDataList();
    static language_raw* FindWithLangId(int langId);  // by the device's number for it
    static language_raw* FindWithId(int rawId) { return GetData(rawId); }
    static language_raw* FindWithIndex(int index) { return GetData(index + 1); }

    int Index() const { return id - 1; }
    bool Enabled() const { return enabled != 0; }
    bool IsChinese() const;
};
