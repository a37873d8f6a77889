// The window for players without a fleet. When the player becomes a member, the fleet's window replaces it.
#pragma once

#include <optional>

#include "base/task.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/tabs.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

namespace lobby {
class UI_Fleet_Create_Main;
}
namespace protocol {
class FleetInfo;
}

class UIFleetCreateWindow : public NavigationWindowOf<lobby::UI_Fleet_Create_Main>, public ICommonTopBar {
public:
    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;
    void Back() override;

private:
    enum Tab { kJoin, kCreate, kApplications, kInvitations };

    void Init() override;
    void OnShow() override;
    void OnTabChanged(int tab);
    void OnFleetFilterButtonClick();
    void OnSearchInputTextSubmit();
    Task<> SearchFleet(std::string name);
    void OnFleetCreateSuccess(const protocol::FleetInfo& fleet);

    std::optional<Tabs> mTabs;
    std::optional<UnlockButtonController> mUnlockCreateFleetButton;
    std::map<int, std::string> mSearched;  // each tab's last search text
};
