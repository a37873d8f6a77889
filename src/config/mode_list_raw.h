// The battle modes that the player can select.
#pragma once

#include <optional>

#include "config/mode_list_columns.h"
#include "protocol/player/system_function.pb.h"

struct mode_list_raw : Record<mode_list_raw, mode_list_columns> {
    // isOpen is 0 for a closed mode and 2 for one that only developers see.
    static std::vector<mode_list_raw*> GetOpenModes() {
        return GetDataListIf([](const auto& mode) { return mode.isOpen != 0 && mode.isOpen != 2; });
    }
    static std::vector<mode_list_raw*> GetOpenModesInEditor() {
        return GetDataListIf([](const auto& mode) { return mode.isOpen != 0; });
    }
    // Returns the feature that must be unlocked for a battle of this BattleModeType.
    static std::optional<protocol::SystemFunctionType> FeatureOf(int type) {
        const auto* mode = GetFirstDataIf([=](const auto& one) { return one.type == type; });
        if (!mode || mode->sys_function_type <= 0) return {};
        return static_cast<protocol::SystemFunctionType>(mode->sys_function_type);
    }
};
