// The details and members of another fleet.
#pragma once

#include <optional>

#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/tabs.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_View_Fleet_Main;
}

class UIViewFleetWindow : public NavigationWindowOf<lobby::UI_View_Fleet_Main>, public ICommonTopBar {
public:
    void SetData(std::any fleet) override;  // a protocol::FleetInfo
    LobbyCommonTopBar TopBar() override;

private:
    void Init() override;
    void OnShow() override;
    // Runs after a change of tab and, through SetData, for a new fleet.
    void FillPage();

    // Emplaced in Init, which must therefore run before SetData.
    std::optional<Tabs> mTabs;
    // Kept so that a page can be filled later, when its tab is selected.
    protocol::FleetInfo mFleetInfo;
};
