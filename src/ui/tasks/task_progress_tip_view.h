// A tip in the lobby with the current mission, or an unclaimed reward of the missions.
#pragma once

#include "ui/framework/ui_view.h"

namespace lobby {
class UI_TaskProgressTips_Main_Transition;
}

class UITaskProgressTipView : public ViewOf<lobby::UI_TaskProgressTips_Main_Transition> {
public:
    bool TryShow();  // updates the tip, and returns whether it should be visible

private:
    void Init() override;
    void OnShow() override;
    void OnShowProgressTaskWindow();
    void UpdateUI();

    bool mIsFirstShow = true, mIsPartOrTaskRewardShow = false;
};
