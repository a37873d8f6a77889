// The player's fleet. Open it with Show, which opens UIFleetCreateWindow for players without a fleet.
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

// The class is both the window and the provider of its own top bar: as an ICommonTopBar it
// supplies the bar's content and its back action.
class UIFleetWindow : public NavigationWindowOf<lobby::UI_Fleet_Main>, public ICommonTopBar {
public:
    enum class PageTableType { Info, Member, FleetList };

    static Task<> Show();
    static void ShowFleet(const protocol::FleetInfo& fleet);

    using UIWindow::SetData;
    // The using-declaration above keeps the base's SetData visible, which this overload would
    // otherwise hide.
    void SetData(const protocol::FleetInfo& fleet);  // also updates the selected page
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

    // Optional, so that the window can be constructed before its tabs exist.
    std::optional<Tabs> mTabs;
    // Empty while no fleet has been set, so check it before reading.
    std::optional<protocol::FleetInfo> mFleetInfo;
    RedPoints mRedPoints;
};
