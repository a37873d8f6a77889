// The price button of an upgrade. The page handles its taps, because it must first ask the player for confirmation.
#pragma once

#include "ui/common/prices/price_buttons.h"

inline void ShowUpgradePrice(common::UI_Button_CommonWithValue& button, const std::shared_ptr<UniversalItemData>& price,
                             bool isEnabled) {
    button.SetUniversalItem(price);
    button.CheckUniversalItemEnough();
    button.SetUseCustomButtonClick(true);
    button.SetEnabled(isEnabled);
}
