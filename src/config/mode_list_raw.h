// The battle modes that the player can choose from.
#pragma once

#include "config/mode_list_columns.h"

struct mode_list_raw : Record<mode_list_raw, mode_list_columns> {
    // isOpen is 0 for a closed mode and 2 for one that only developers see.
    static std::vector<mode_list_raw*> GetOpenModes() {
        return GetDataListIf([](const auto& mode) { return mode.isOpen != 0 && mode.isOpen != 2; });
    }
    static std::vector<mode_list_raw*> GetOpenModesInEditor() {
        return GetDataListIf([](const auto& mode) { return mode.isOpen != 0; });
    }
};
