// The tasks, with a tab for each list.
#pragma once

#include <optional>

#include "protocol/task/task.pb.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/tabs.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/jump/jump_ui.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/red_point/red_points.h"

namespace lobby {
class UI_Task_Main;
class UI_Task_Tab;
}  // namespace lobby

class UITaskWindow : public NavigationWindowOf<lobby::UI_Task_Main>, public ICommonTopBar, public IJumpUI {
public:
    static void Open();
    static void Open(protocol::TaskDailyOwWeekType list);

    void SetTab(protocol::TaskDailyOwWeekType list);  // selects the tab for daily tasks if `list` has no tab
    void SetAvaReceiveRewardTab();  // selects a new player's tasks while they exist, then the daily ones
    void SetBattlePassTab();

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;
    void OnUrlJump(const JumpUIDataMap& data) override;

private:
    void Init() override;
    void OnShow() override;
    lobby::UI_Task_Tab& Tab(const char* name) const;
    void RegisterRedPoints();
    void CheckWelfareButtonVisible();
    void CheckBattlePassButtonVisible();
    void LeaveTab(int tab);  // if this tab is selected, selects the daily tasks instead

    std::optional<Tabs> mTabs;
    std::optional<UnlockButtonController> mAdvancedTaskUnlock;
    RedPoints mRedPoints;
};
