// Buttons for the actions available for a building.
#pragma once

#include "config/function_list_columns.h"
#include "framework/assets/asset_paths.h"

struct function_list_raw : Record<function_list_raw, function_list_columns> {
    static constexpr int AcceptFunctionId = 1;
    static constexpr int CancelFunctionId = 2;
    static constexpr int RotateFunctionId = 3;
    static constexpr int CombineSelectFunctionId = 4;
    static constexpr int AccelerateFunctionId = 10;
    static constexpr int UpgradeFunctionId = 11;
    static constexpr int BuildingInfo = 12;
    static constexpr int RecycleFunctionId = 60;
    static constexpr int PortId = 204;

    static std::vector<int> MoveRotateCancelFunctionList() {
        return {CancelFunctionId, AcceptFunctionId, RotateFunctionId};
    }
    static std::vector<int> MoveCancelFunctionList() { return {CancelFunctionId, AcceptFunctionId}; }
    static std::vector<function_list_raw*> GetFunctionList(const std::vector<int>& idList);  // skips unknown ids

    std::string IconPath() const { return GlobalDefine::UI_BUTTON_ICON_PATH + button_icon; }
    std::string LocalizationName() const;
};
