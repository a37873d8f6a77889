// Asks the player how he likes the game. Who gives four or five stars is led to the store's page, and not asked again.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_AppRate_Main_Transition;
}

class UIAppRateWindow : public WindowOf<lobby::UI_AppRate_Main_Transition> {
public:
    static void CheckAppRate();  // queues it among the lobby's pop-ups
    static bool IsAppRatePop();  // whether its turn has come

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnButtonStar();
    Task<> Rate();

    bool mIsJump = false;
};
