// Base class of the result windows for all modes. The battle window opens it, and then sets its buttons' callbacks.
#pragma once

#include <initializer_list>

#include "ui/framework/ui_window.h"

namespace common {
class UI_Button_BattleWithValue;
}

class UIBattleResultWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

    Callback<void()> OnClickBack, OnClickEditTeam, OnClickRetry;
    Callback<void()> OnClickBackToMap, OnClickBackToLobby, OnClickBackToShips;

    void OnClickDeviceBackButton() override { Back(); }
    void Back() { OnClickBack(); }
    virtual void OnRetryBtnClick() { OnClickRetry(); }
    virtual void OnEditTeamBtnClick() { OnClickEditTeam(); }
    void OnBackToMapClick() { LeaveForGood(OnClickBackToMap); }
    void OnBackToLobbyClick() { LeaveForGood(OnClickBackToLobby); }
    void OnBackToShipsClick() { LeaveForGood(OnClickBackToShips); }

protected:
    void OnShow() override;
    // If the mode has closed, greys the buttons. They still respond to taps, to explain why.
    static void GreyOnceModeHasClosed(std::initializer_list<common::UI_Button_BattleWithValue*> ways);

private:
    static void LeaveForGood(const Callback<void()>& way);
};
