// Returns the text for a key in the player's language, with {0}, {1}, … replaced by the arguments.
//
//     Loc("LOC_CONFIRM")    Loc("LOC_LV_WITH_NUM", level)    Loc<l_items_raw>(row.name)
#pragma once

#include "config/l_common_raw.h"
#include "config/localization_manager.h"

template <class Table = l_common_raw, class... Args>
std::string Loc(const std::string& key, const Args&... args) {
    if constexpr (sizeof...(args) == 0) return LocalizationManager::Instance().GetLocalizedString<Table>(key);
    else return LocalizationManager::Instance().GetLocalizedStringWithParameters<Table>(key, args...);
}
