// What the result windows of all modes share: the ways out, which the battle window binds when it has opened one.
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
    // The ways to another battle. A tap on one still tells why.
    static void GreyOnceModeHasClosed(std::initializer_list<common::UI_Button_BattleWithValue*> ways);

private:
    static void LeaveForGood(const Callback<void()>& way);
};
