/*
 * Shows the task lists, the welfare tasks and the battle pass as tabs of one full-screen window.
 * Init builds the tabs and their dots once; OnShow then updates what depends on the current state,
 * such as which tabs are visible. The Open functions navigate here and choose a tab when the
 * window is reached. Tabs are selected by index, and TabOf translates the protocol's list types
 * into those indexes. If the selected tab disappears, the window falls back to the daily tasks.
 */
#include "ui/tasks/task_window.h"

#include "services/battle_pass/battle_pass_service.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "services/tasks/welfare_service.h"
#include "ui/battle_pass/battle_pass_button.h"
#include "ui/battle_pass/battle_pass_menu_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BattlePass_Menu.h"
#include "ui/lobby/UI_Task_Advanced_Main.h"
#include "ui/lobby/UI_Task_Career_Main.h"
#include "ui/lobby/UI_Task_Daily_Main.h"
#include "ui/lobby/UI_Task_Main.h"
#include "ui/lobby/UI_Task_Tab.h"
#include "ui/lobby/UI_Task_Welfare_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/tasks/achievement_task_view.h"
#include "ui/tasks/advance_task_view.h"
#include "ui/tasks/normal_task_view.h"
#include "ui/tasks/task_guide_controller.h"
#include "ui/tasks/task_red_points.h"
#include "ui/tasks/welfare_task_view.h"

namespace {

// The values are indexes into mTabs, so they must follow the order of the Add calls in Init.
// kAdvanced is 4 because its page is added fifth; a tab inserted in one place only would shift the
// selection and the lock.
enum TaskTab { kWelfare, kDaily, kWeekly, kMonthly, kAdvanced, kAchievement, kBattlePass };

TaskTab TabOf(protocol::TaskDailyOwWeekType list) {
    switch (list) {
        case protocol::TaskDwtNewPlayer: return kWelfare;
        case protocol::TaskDwtWeek: return kWeekly;
        case protocol::TaskDwtMonth: return kMonthly;
        case protocol::TaskDwtAdvanced: return kAdvanced;
        case protocol::TaskDwtAchievement: return kAchievement;
        // Daily is both the regular result for TaskDwtDaily and the fallback for types without a
        // tab here.
        default: return kDaily;
    }
}

void SetUpList(UINormalTaskView& page, protocol::TaskDailyOwWeekType list) {
    page.SetTaskType(list);
    page.OnTaskItemGoButtonClick.Add(&page, [](int targetId) { TaskGuideController::Start(targetId); });
}

}  // namespace

void UITaskWindow::Open() {
    const auto onShown = Unguarded([](UITaskWindow* reached) {
        // The pointer can be null, so the tab is chosen only if the window was reached.
        if (reached) reached->SetAvaReceiveRewardTab();
    });
    UIWindowManager::Instance().NavToShowWindow<UITaskWindow>(onShown);
}

void UITaskWindow::Open(protocol::TaskDailyOwWeekType list) {
    // The list is captured by value, because the callback may run after Open has returned.
    const auto onShown = Unguarded([list](UITaskWindow* reached) {
        if (reached) reached->SetTab(list);
    });
    UIWindowManager::Instance().NavToShowWindow<UITaskWindow>(onShown);
}

LobbyCommonTopBar UITaskWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_TASK_TITLE", Guard(this, &UITaskWindow::Back));
}

std::string UITaskWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

lobby::UI_Task_Tab& UITaskWindow::Tab(const char* name) const {
    // The name must exist in m_TabList, as the child is dereferenced unchecked. A child of another
    // type makes the reference cast throw std::bad_cast.
    return dynamic_cast<lobby::UI_Task_Tab&>(*mMain->m_TabList->GetChild(name));
}

void UITaskWindow::Init() {
    UINavigationWindow::Init();
    mTabs.emplace(*this, *mMain->m_Pages);
    mTabs->Add<UIWelfareTaskView>(Tab("WelfareButton"));
    // The same view class serves the daily, weekly and monthly tabs; SetUpList tells each page
    // which list it shows.
    mTabs->Add<UINormalTaskView>(Tab("DailyButton"),
                                 Unguarded([](auto& page) { SetUpList(page, protocol::TaskDwtDaily); }));
    mTabs->Add<UINormalTaskView>(Tab("WeeklyButton"),
                                 Unguarded([](auto& page) { SetUpList(page, protocol::TaskDwtWeek); }));
    mTabs->Add<UINormalTaskView>(Tab("MonthlyButton"),
                                 Unguarded([](auto& page) { SetUpList(page, protocol::TaskDwtMonth); }));
    mTabs->Add<UIAdvanceTaskView>(Tab("AdvancedButton"));
    mTabs->Add<UIAchievementTaskView>(Tab("AchievementButton"));
    // The condition reads mAdvancedTaskUnlock, which is created only by the next statement, so it
    // must not be evaluated between the two.
    mTabs->isLocked = Guard(this, [this](int tab) { return tab == kAdvanced && !mAdvancedTaskUnlock->IsUnlock(); });
    mAdvancedTaskUnlock.emplace(protocol::SysAdvancedTask, &Tab("AdvancedButton"),
                                UnlockButtonOptions{.useRectCheckClick = true});
    mTabs->Add<UIBattlePassMenuView>(Tab("BattlePassButton"));
    // Comes after the tabs are set up and attaches each dot to a component inside its tab button.
    RegisterRedPoints();
}

void UITaskWindow::RegisterRedPoints() {
    mRedPoints.Add<TaskWelfareTabRedPointController>(Tab("WelfareButton").m_Component_CanMakeTips);
    mRedPoints.Add<TaskNormalTabRedPointController>(Tab("DailyButton").m_Component_CanMakeTips, protocol::TaskDwtDaily);
    mRedPoints.Add<TaskNormalTabRedPointController>(Tab("WeeklyButton").m_Component_CanMakeTips, protocol::TaskDwtWeek);
    mRedPoints.Add<TaskNormalTabRedPointController>(Tab("MonthlyButton").m_Component_CanMakeTips,
                                                    protocol::TaskDwtMonth);
    mRedPoints.Add<TaskAchievementTabRedPointController>(Tab("AchievementButton").m_Component_CanMakeTips);
    mRedPoints.Add<TaskAdvanceTabRedPointController>(Tab("AdvancedButton").m_Component_CanMakeTips);
    mRedPoints.Add<BattlePassTabRedPointController>(Tab("BattlePassButton").m_Component_CanMakeTips);
}

void UITaskWindow::OnShow() {
    UINavigationWindow::OnShow();
    mRedPoints.Refresh();
    CheckWelfareButtonVisible();
    CheckBattlePassButtonVisible();
    // Runs the check again when the list of valid activities changes, so the tab can appear or
    // vanish while the window is open.
    Watch([] { return Service<BattlePassService>().GetValidBattlePassActivities(); },
          &UITaskWindow::CheckBattlePassButtonVisible);
    // Checked only on showing: the tab stays until the next OnShow even if the last achievement is
    // claimed meanwhile.
    Tab("AchievementButton").SetVisible(!Service<TaskService>().IsAllAchievementTaskAwarded());
    // A negative index means that no tab was chosen yet. A window shown again keeps its earlier
    // tab.
    if (mTabs->Selected() < 0) SetTab(protocol::TaskDwtDaily);
}

void UITaskWindow::CheckWelfareButtonVisible() {
    lobby::UI_Task_Tab& tab = Tab("WelfareButton");
    const WelfareService& welfare = Service<WelfareService>();
    tab.SetVisible(welfare.IsActivityValid());
    tab.m_c5->SetSelectedPage(lobby::UI_Task_Tab::Page_c5::timed);
    // Returns before ActivityData is dereferenced below, which happens only for a valid activity.
    if (!welfare.IsActivityValid()) return LeaveTab(kWelfare);
    // When the time is over, this method runs again; once the activity is no longer valid, it
    // hides the tab and leaves it.
    CountDown(*tab.m_time, {.until = welfare.ActivityData()->ActivityInfo->record.activity_head().end_time(),
                            .onOver = Guard(this, &UITaskWindow::CheckWelfareButtonVisible)});
}

void UITaskWindow::CheckBattlePassButtonVisible() {
    const bool isThere = !Service<BattlePassService>().GetValidBattlePassActivities().empty();
    Tab("BattlePassButton").SetVisible(isThere);
    if (!isThere) LeaveTab(kBattlePass);
}

void UITaskWindow::LeaveTab(int tab) {
    // Does nothing if another tab is selected, so a vanishing tab does not disturb a player who is
    // elsewhere.
    if (mTabs->Selected() == tab) SetTab(protocol::TaskDwtDaily);
}

void UITaskWindow::SetTab(protocol::TaskDailyOwWeekType list) { mTabs->Select(TabOf(list)); }

void UITaskWindow::SetAvaReceiveRewardTab() {
    // Decides by the activity alone and does not look for claimable rewards: a valid welfare
    // activity opens its tab, otherwise the daily tasks open.
    SetTab(Service<WelfareService>().IsActivityValid() ? protocol::TaskDwtNewPlayer : protocol::TaskDwtDaily);
}

// Selects by index, because TabOf has no list type that leads to the battle pass.
void UITaskWindow::SetBattlePassTab() { mTabs->Select(kBattlePass); }

void UITaskWindow::OnUrlJump(const JumpUIDataMap& data) {
    // A link without a page, or with another value, leaves the selected tab as it is.
    if (const JumpUIData* page = data.Get("page"); page && page->Value == "battlepass") SetBattlePassTab();
}

// Lets links use the name "quests" for this window; OnUrlJump then handles the rest of the link's
// data.
GATHERED(JumpLinks& links) { links.windows["quests"] = lobby::UI_Task_Main::kUrl; }

WINDOW(UITaskWindow, .fullScreen = true)
