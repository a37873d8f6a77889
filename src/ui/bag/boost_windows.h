// Tips for the two boosts: the remaining time and a link to more boosts.
#pragma once

#include "ui/common/ui_toast_window_base.h"

namespace common {
class UI_DoubleExpPanel_Main_Transition;
class UI_ExpCoinPanel_Main_Transition;
}  // namespace common

class UIBoostWindow : public UIPlacedTipWindow {
public:
    using UIPlacedTipWindow::UIPlacedTipWindow;
    void OnClaimButtonClick();

protected:
    bool mIsInTempBag = false;
};

class UIDoubleExpWindow : public WindowOf<common::UI_DoubleExpPanel_Main_Transition, UIBoostWindow> {
public:
    void RefreshCountDown();

private:
    void Init() override;
    void OnShow() override;
};

// The player's experience coins take effect one after the other. The window closes when the last one has expired.
class UIExpGoldWindow : public WindowOf<common::UI_ExpCoinPanel_Main_Transition, UIBoostWindow> {
public:
    void RefreshCountDown();
    void RefreshExpGoldItems();

private:
    void Init() override;
    void OnShow() override;
};
