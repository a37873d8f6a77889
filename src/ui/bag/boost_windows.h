// The tips about the two boosts: how long each still runs, and the way to one that waits in the temporary bag.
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

// Coins run one after the other. It closes with the last one.
class UIExpGoldWindow : public WindowOf<common::UI_ExpCoinPanel_Main_Transition, UIBoostWindow> {
public:
    void RefreshCountDown();
    void RefreshExpGoldItems();

private:
    void Init() override;
    void OnShow() override;
};
