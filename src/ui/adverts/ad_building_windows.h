// The billboard in the port, where watching an advert earns a box of rewards.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

class UIAdRewardedView;

namespace lobby {
class UI_AdBuilding_Main;
class UI_AdReward_Main;
}  // namespace lobby

class UIAdMainWindow : public WindowOf<lobby::UI_AdBuilding_Main> {
public:
    UIAdMainWindow();

private:
    void Init() override;
    void OnShow() override;
    Task<> TakeReward();

    UIAdRewardedView* mUIAdRewardedView = nullptr;
    bool mIsAdvertOpen = false;  // while true, taps outside the box do not close the window
};

class UIAdRewardPanelWindow : public WindowOf<lobby::UI_AdReward_Main> {
    void Init() override;
    void OnShow() override;
};
