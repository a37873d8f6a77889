// Asks players to rate the game. Those who give four or five stars are led to the store's page.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_AppRate_Main_Transition;
}

class UIAppRateWindow : public WindowOf<lobby::UI_AppRate_Main_Transition> {
public:
    static void CheckAppRate();  // queues this window among the lobby's pop-ups
    static bool IsAppRatePop();

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnButtonStar();
    Task<> Rate();

    bool mIsJump = false;
};
