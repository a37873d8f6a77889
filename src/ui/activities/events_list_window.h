// Lists the events that are active, announced, or still have claimable rewards.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

struct ActivityInfo;

namespace lobby {
class UI_Events_List_Main;
class UI_Events_List_item;
}  // namespace lobby

class UIActivityEventsListMainWindow : public NavigationWindowOf<lobby::UI_Events_List_Main>, public ICommonTopBar {
public:
    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    // Replaces mActivityInfos and the rows together, which keeps them in step.
    void UpdateActivityEventsList();
    void FillItem(lobby::UI_Events_List_item& row, const Ref<ActivityInfo>& event);
    // Called when a row is filled and again on each tick, so it sets only what changes with time.
    static void UpdateEventListItemCountTime(lobby::UI_Events_List_item& row, const ActivityInfo& event);
    static void OnListItemClick(ActivityInfo& event);
    void OnTimerUpdate();

    // In the order of the rows. An entry can become null while the window is open.
    std::vector<Ref<ActivityInfo>> mActivityInfos;
};
