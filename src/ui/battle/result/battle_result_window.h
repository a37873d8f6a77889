// What the result windows of all modes share: the ways out, which the battle window binds when it has opened one.
#pragma once

#include "ui/framework/ui_window.h"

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

private:
    static void LeaveForGood(const Callback<void()>& way);
};
