// A tip in the lobby with the current mission or an unclaimed reward.
#pragma once

#include "ui/framework/ui_view.h"

namespace lobby {
class UI_TaskProgressTips_Main_Transition;
}

class UITaskProgressTipView : public ViewOf<lobby::UI_TaskProgressTips_Main_Transition> {
public:
    bool TryShow();  // returns whether the tip should be visible

private:
    void Init() override;
    void OnShow() override;
    void OnShowProgressTaskWindow();
    void UpdateUI();

    bool mIsFirstShow = true, mIsPartOrTaskRewardShow = false;
};
