// The tooltip of a raid card button.
#pragma once

#include "ui/common/ui_toast_window_base.h"

namespace lobby {
class UI_RaidCardBonusPanel_Main_Transition;
}

class UIRaidCardBonusPanelMainWindow
    : public WindowOf<lobby::UI_RaidCardBonusPanel_Main_Transition, UIPlacedTipWindow> {
private:
    void Init() override;
    void OnShow() override;
    void RefreshCountDown();
};
