// The player's fleet: what it is, its members, and the other fleets. Show is the way in from everywhere; a player
// without a fleet comes to those that he may join.
#pragma once

#include <optional>

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"
#include "ui/framework/tabs.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/red_point/red_points.h"

namespace lobby {
class UI_Fleet_Main;
}

class UIFleetWindow : public NavigationWindowOf<lobby::UI_Fleet_Main>, public ICommonTopBar {
public:
    enum class PageTableType { Info, Member, FleetList };

    static Task<> Show();
    static void ShowFleet(const protocol::FleetInfo& fleet);  // with its first page

    using UIWindow::SetData;
    void SetData(const protocol::FleetInfo& fleet);  // the page that is selected follows at once
    void SetPageTableType(PageTableType type);

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;
    void Back() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void FillPage(bool isNewPage);
    void CloseIfNoMember();
    void BeginDay();

    std::optional<Tabs> mTabs;
    std::optional<protocol::FleetInfo> mFleetInfo;
    RedPoints mRedPoints;
};
