/*
 * Shows the daily, weekly or monthly tasks with one class, where mTaskType selects the data, the
 * events and the requests. MakeRows turns config rows and progress into mRows, the list shows
 * them, and UpdateBigReward derives the progress bar and the claim button from the same rows.
 * Claims are coroutines that wait for the server and then rebuild everything through
 * UpdateTaskItemList. The type has to be set before the view is shown, since OnShow subscribes by
 * it.
 */
#include "ui/tasks/normal_task_view.h"

#include "config/item_package_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "config/pre_condition_raw.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "items/item_packages.h"
#include "items/rewards.h"
#include "services/activities/activity_info.h"
#include "services/battle_pass/battle_pass_service.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/show_progress.h"
#include "ui/common/toast.h"
#include "ui/lobby/UI_Task_Daily_Main.h"

namespace {

TaskServiceData& Lists() { return Service<TaskService>().Data(); }

// Tasks also give points while a battle pass is running.
bool IsPassRunning() {
    const auto passes = Service<BattlePassService>().GetValidBattlePassActivities();
    // A pass that is closed but has not ended is still in the list, yet it does not count as
    // running.
    return std::ranges::any_of(passes, [](const ActivityInfo* pass) { return !pass->IsCloseNotEnd(); });
}

// withoutItem is passed on for the package alone, so it does not filter the items of the temporary
// bag. Callers pass 0 when nothing is to be left out. If the package has no config row, the result
// holds just the temporary bag's items.
CommonItemList RewardsOf(int package, int temporaryBag, int withoutItem) {
    CommonItemList rewards;
    temp_bag::GetRewardList(temporaryBag, rewards);
    if (const auto* row = item_package_raw::GetData(package))
        std::ranges::copy(GetPackageCommonItemDataList(*row, withoutItem, 1), std::back_inserter(rewards));
    return rewards;
}

// One template serves the daily, weekly and monthly tables, because their rows share the fields
// read here. The task may be null, and the row then counts as locked.
template <class Row>
TaskRow MakeRow(const Row& row, TaskDataBase* task) {
    TaskRow made = MakeTaskRow(row.id, row.desc, row.TaskTarget(), task);
    // Without a running pass, its points are of no use to show, so HiddenReward carries the id of
    // the points item; 0 hides nothing.
    made.HiddenReward = IsPassRunning() ? 0 : SystemConfig::BattlePassPointId;
    const bool isDaily = std::is_same_v<Row, task_daily_raw>;
    // Daily rows lose the points item from RewardItems itself, so the claim window leaves it out
    // too. Weekly and monthly rows keep the full package and merely carry the id in HiddenReward.
    made.RewardItems = RewardsOf(row.reward, row.reward_in_temp_bag, isDaily ? made.HiddenReward : 0);
    made.PreCondition = row.pre_condition;
    // CheckPrecondition has to come before IsPreconditionUnlocked is read in the next step, so
    // that the row reflects the check just made.
    if (task) task->CheckPrecondition(false);
    made.IsUnlock = task && task->IsPreconditionUnlocked();
    return made;
}

// Returns the id of a reward package; a type other than week or month gets the daily one.
int BigRewardOf(protocol::TaskDailyOwWeekType type) {
    return type == protocol::TaskDwtWeek    ? SystemConfig::TaskWeeklyReward
           : type == protocol::TaskDwtMonth ? SystemConfig::TaskMonthlyReward
                                            : SystemConfig::TaskDailyReward;
}

}  // namespace

void UINormalTaskView::Init() {
    mList.emplace(*mMain->m_TaskList, Guard(this, &UINormalTaskView::OnGetButtonClick),
                  Guard(this, &UINormalTaskView::OnGoButtonClick));
    mMain->m_RewardPanel->m_Button_Claim->onClick.Add(this, &UINormalTaskView::OnBigRewardClick);
}

// Fills the list at once, so Init must have run. It subscribes to nothing, so a type set after
// OnShow would still be served by the events of the former type.
void UINormalTaskView::SetTaskType(protocol::TaskDailyOwWeekType taskType) {
    mTaskType = taskType;
    // The pages of the controller must be in the order of the enum values, with the daily page at
    // index 0.
    mMain->m_RewardPanel->m_c1->SetSelectedIndex(taskType - protocol::TaskDwtDaily);
    UpdateTaskItemList();
}

void UINormalTaskView::OnShow() {
    TaskService& tasks = Service<TaskService>();
    if (mTaskType == protocol::TaskDwtDaily) {
        Listen(tasks.OnUpdateDailyTasksNtfMsgRsp, [this](const auto&) { UpdateTaskItemList(); });
        Listen(tasks.OnRefreshDailyTaskAckMsgRsp, &UINormalTaskView::OnRefreshDailyTasks);
    } else if (mTaskType == protocol::TaskDwtWeek) {
        Listen(tasks.OnUpdateWeekTasksNtfMsgRsp, [this](const auto&) { UpdateTaskItemList(); });
    } else {
        Listen(tasks.OnUpdateMonthTasksNtfMsgRsp, [this](const auto&) { UpdateTaskItemList(); });
    }
    Every(1000, [this] {
        const int64_t left = Lists().DailyNextRefreshTime - ServerNow();
        mMain->m_RewardPanel->m_CountDown->SetText(Loc("LOC_TASK_NEW_IN", HotfixUtils::TimeToLocString(left)));
    });
    UpdateTaskItemList();
    mList->ScrollToTop();
    PlayListTransition();
}

void UINormalTaskView::OnRefreshDailyTasks(const protocol::RefreshDailyTaskAckMsg& answer) {
    if (answer.ret() == protocol::RcTime) return;  // no error message, because TaskService repeats the request later
    // The rows are rebuilt only if the helper had no error to show.
    if (!CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::RefreshDailyTaskAckMsg>(answer.ret(),
                                                                                              "LOC_ERROR"))
        UpdateTaskItemList();
}

// --- The list

std::vector<TaskRow> UINormalTaskView::MakeRows() const {
    std::vector<TaskRow> rows;
    // Weekly and monthly lists come from the config tables, so a row appears even when the player
    // has no data for it. The daily list comes from the player's own available tasks, and those
    // without a config row are dropped.
    if (mTaskType == protocol::TaskDwtWeek) {
        for (const auto* row : task_weekly_raw::GetDataList())
            rows.push_back(MakeRow(*row, Lists().WeeklyTaskList.TryGetTaskData(row->id)));
    } else if (mTaskType == protocol::TaskDwtMonth) {
        for (const auto* row : task_monthly_raw::GetDataList())
            rows.push_back(MakeRow(*row, Lists().MonthlyTaskList.TryGetTaskData(row->id)));
    } else {
        for (DailyTaskData* task : Lists().DailyTaskList.AvailableTaskList())
            if (task->RawData()) rows.push_back(MakeRow(*task->RawData(), task));
    }
    SortTaskRows(rows);
    return rows;
}

void UINormalTaskView::UpdateTaskItemList() {
    // mRows must be replaced before UpdateBigReward runs, because the bar and the claim button are
    // computed from it.
    mRows = MakeRows();
    mList->Show(mRows);
    UpdateBigReward();
}

void UINormalTaskView::UpdateBigReward() {
    lobby::UI_RewardPanel& panel = *mMain->m_RewardPanel;
    // Counts finished tasks whether or not their reward was claimed, while the claim button
    // further down needs all of them claimed. With 5 tasks, of which 3 are claimed and 2
    // claimable, the bar shows 5 of 5 but the button stays disabled.
    const auto done =
        std::ranges::count_if(mRows, [](const TaskRow& row) { return row.Status != TaskStatusType::UnCompleted; });
    ShowProgress(*panel.m_ProgressBar, *panel.m_ProgressNum, done, mRows.size());

    // Only the daily reward can appear as claimed: claiming the weekly or monthly one starts a new list.
    const bool isTaken = mTaskType == protocol::TaskDwtDaily && Lists().DailyTaskList.DailyTasks().taked_big_award();
    panel.m_c2->SetSelectedIndex(isTaken);
    panel.m_Button_Claim->SetEnabled(!isTaken && std::ranges::all_of(mRows, [](const TaskRow& row) {
        return row.Status == TaskStatusType::Received;
    }));
    FillItems(*panel.m_List_Reward, ItemsOfPackage(BigRewardOf(mTaskType)));
}

// --- Taps

void UINormalTaskView::OnGoButtonClick(const TaskRow& row) {
    // An unlocked task passes its target to whoever listens to the event, so the view does not
    // navigate by itself. A locked one explains just its first precondition in a toast.
    if (row.IsUnlock) return OnTaskItemGoButtonClick.Raise(row.TargetId);
    if (row.PreCondition.empty()) return;
    if (const auto* condition = pre_condition_raw::GetData(row.PreCondition.front()))
        Toast().Set(condition->GetDescription()).Show();
}

// The rewards are passed by value because UpdateTaskItemList replaces mRows, and the tapped row
// may be gone by the time the server answers.
template <class Answer>
Task<> UINormalTaskView::Claim(Reply<Answer> reply, CommonItemList rewards) {
    if (!co_await AskServer(std::move(reply))) co_return;
    UIClaimItemsWindow::Show(rewards);
    UpdateTaskItemList();
}

void UINormalTaskView::OnGetButtonClick(const TaskRow& row) {
    TaskService& tasks = Service<TaskService>();
    // Each request has its own answer type, so the branches call Claim separately instead of
    // choosing a reply first.
    if (mTaskType == protocol::TaskDwtWeek) Claim(tasks.SendTakeWeekTaskAwardReqMsg(row.CfgId), row.RewardItems);
    else if (mTaskType == protocol::TaskDwtMonth) Claim(tasks.SendTakeMonthTaskAwardReqMsg(row.CfgId), row.RewardItems);
    else Claim(tasks.SendTakeDailyTaskAwardReqMsg(row.CfgId), row.RewardItems);
}

// The big reward belongs to no row, so the window gets the package id from BigRewardOf instead of
// a list of items.
template <class Answer>
Task<> UINormalTaskView::ClaimBigReward(Reply<Answer> reply) {
    if (!co_await AskServer(std::move(reply))) co_return;
    UpdateTaskItemList();
    UIClaimItemsWindow::Show(BigRewardOf(mTaskType));
}

// Checks nothing itself: it relies on UpdateBigReward to keep the button disabled until all the
// tasks are claimed, and after the big reward is taken.
void UINormalTaskView::OnBigRewardClick() {
    TaskService& tasks = Service<TaskService>();
    if (mTaskType == protocol::TaskDwtWeek) ClaimBigReward(tasks.SendTakeWeekTaskBigAwardReqMsg());
    else if (mTaskType == protocol::TaskDwtMonth) ClaimBigReward(tasks.SendTakeMonthTaskBigAwardReqMsg());
    else ClaimBigReward(tasks.SendTakeDailyTaskBigAwardReqMsg());
}
