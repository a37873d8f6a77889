// A tip in the lobby: the mission that the player is at, or a reward of the missions that waits for him.
#pragma once

#include "ui/framework/ui_view.h"

namespace lobby {
class UI_TaskProgressTips_Main_Transition;
}

class UITaskProgressTipView : public ViewOf<lobby::UI_TaskProgressTips_Main_Transition> {
public:
    bool TryShow();  // brings it up to date, and tells whether it should be seen

private:
    void Init() override;
    void OnShow() override;
    void OnShowProgressTaskWindow();
    void UpdateUI();

    bool mIsFirstShow = true, mIsPartOrTaskRewardShow = false;
};
