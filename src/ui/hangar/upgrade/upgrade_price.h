// The price button of an upgrade. Its taps are its page's, which has questions to ask before it looks at the price.
#pragma once

#include "ui/common/prices/price_buttons.h"
#include "ui/common/toast.h"

inline void ShowUpgradePrice(common::UI_Button_CommonWithValue& button, const std::shared_ptr<UniversalItemData>& price,
                             bool isEnabled) {
    button.SetUniversalItem(price);
    button.CheckUniversalItemEnough();
    button.SetUseCustomButtonClick(true);
    button.SetEnabled(isEnabled);
}

// At a tap, with what redraws the button: the free days of crews may have ended since he has seen the price. Then he
// only sees the new one.
template <class Redraw>
bool CanPayWhatHeHasSeen(common::UI_Button_CommonWithValue& button, Redraw redraw) {
    const int64_t seen = button.CostItem()->Amount;
    redraw();
    if (button.CostItem()->Amount == seen) return !button.TryShowResNotEnoughTips();
    Toast::ShowLocId("LOC_PRICE_CHANGED");
    return false;
}
