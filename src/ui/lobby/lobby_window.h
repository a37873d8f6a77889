// The home screen over the port, and the bottom of the back stack: its buttons lead to all features.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/red_point/red_points.h"

class UILobbyWindowResList;

namespace lobby {
class UI_Component_MainUI;
}

class UILobbyWindow : public NavigationWindowOf<lobby::UI_Component_MainUI> {
public:
    void Back() override;  // asks whether to quit

    UILobbyWindowResList* LobbyWindowResList() const { return mUILobbyWindowResList; }
    void RefreshRedPoints() { mRedPoints.Refresh(); }
    void NeedRefreshRedPoints() { RefreshRedPoints(); }  // for windows over it that have changed what they tell of

private:
    void Init() override;
    void OnShow() override;
    void OnFadeInCompleted() override;

    void RegisterRedPoints();
    void ShowWhatHasWaited();
    void OnMailButtonClick();

    UILobbyWindowResList* mUILobbyWindowResList = nullptr;  // a child view
    RedPoints mRedPoints;                                   // they stay until the logout
};
