/*
 * Turns task config and server progress into rows, sorts them and displays them in a list.
 * MakeTaskRow fills the basic fields, and the caller can add rewards, conditions and flags before
 * passing the rows to TaskRowList::Show. Show has SetTaskItem fill each list item, whose buttons
 * hand the row back through the two callbacks given to the constructor.
 */
#include "ui/tasks/task_rows.h"

#include <algorithm>

#include "config/l_tasks_raw.h"
#include "config/loc.h"
#include "config/task_types.h"
#include "engine/ui/scroll_pane.h"
#include "items/common_item_data.h"
#include "services/tasks/task_data.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/show_progress.h"
#include "ui/lobby/UI_TaskList.h"
#include "ui/lobby/UI_Task_Item_Transition.h"

namespace {

// Returns the divisor for the displayed progress: 60 for online time, which the server counts in seconds, but the
// player sees in minutes; otherwise 1.
int64_t UnitOf(const task_target_raw* target) {
    return target && TaskType(target->type) == TaskType::OnlineTime ? 60 : 1;
}

}  // namespace

TaskStatusType StatusOfTask(bool isFinished, bool isAwarded) {
    // Completion is tested first, so an unfinished task is UnCompleted whatever isAwarded says.
    if (!isFinished) return TaskStatusType::UnCompleted;
    return isAwarded ? TaskStatusType::Received : TaskStatusType::AvaReceive;
}

TaskRow MakeTaskRow(int id, const std::string& descKey, const task_target_raw* target, const TaskDataBase* task) {
    TaskRow row;
    row.CfgId = id;
    row.Dec = Loc<l_tasks_raw>(descKey);
    // Whole division drops the rest: an online time target of 1200 seconds becomes 20 minutes. A
    // task without a target counts as a single step.
    row.TotalProgress = target ? target->progress_count / UnitOf(target) : 1;
    row.TargetId = target ? target->id : 0;
    if (!task) return row;
    // Clamped so that the bar never passes its end: 1500 seconds for a target of 1200 would be 25
    // of 20 and is shown as 20 of 20.
    row.Progress = std::clamp<int64_t>(task->TaskProgressCount() / UnitOf(target), 0, row.TotalProgress);
    row.Status = StatusOfTask(task->IsFinished(), task->IsAwarded());
    return row;
}

void SortTaskRows(std::vector<TaskRow>& rows) {
    std::ranges::stable_sort(rows, {}, [](const TaskRow& row) {
        // False sorts before true, so claimable rows come first. The rest follow the enum order,
        // UnCompleted, Received, Locked, and equal states go by id.
        return std::tuple(row.Status != TaskStatusType::AvaReceive, row.Status, row.CfgId);
    });
}

TaskRowList::TaskRowList(lobby::UI_TaskList& component, Tap onGet, Tap onGo)
    : mList(*component.m_list), mOnGet(std::move(onGet)), mOnGo(std::move(onGo)), mTransitions(*component.m_list) {}

void TaskRowList::Show(const std::vector<TaskRow>& rows) {
    mList.Fill<lobby::UI_Task_Item_Transition>(rows, Guard(this, &TaskRowList::SetTaskItem));
    mList.SetRowIds(rows, &TaskRow::CfgId);
}

void TaskRowList::ScrollToTop() { mList.GetScrollPane()->SetShareY(0); }

void TaskRowList::SetTaskItem(lobby::UI_Task_Item_Transition& item, const TaskRow& row) {
    using Page = lobby::UI_Task_Item::Page_c1;
    lobby::UI_Task_Item& view = *item.m_TaskItem;
    // An unfinished task with no screen to go to shows the claim button, but disabled, instead of
    // a button that leads nowhere.
    const bool waits = row.Status == TaskStatusType::UnCompleted && !row.HasWay;
    // The cast needs the pages of c1 to be in the same order as TaskStatusType.
    view.m_c1->SetSelectedPage(waits ? Page::claimable : Page(row.Status));
    view.m_title->SetText(row.Dec);
    ShowProgress(*view.m_ProgressBar, *view.m_ProgressNum, row.Progress, row.TotalProgress);
    // A copy, so the hidden reward is missing only from the display; the row passed to the
    // callbacks still has it.
    CommonItemList rewards = row.RewardItems;
    std::erase_if(rewards, [&](const auto& item) { return item->CfgId() == row.HiddenReward; });
    FillItems(*view.m_List_Reward, rewards);
    view.m_Btn_Get->SetEnabled(!waits);
    // The row is captured by value, because the vector given to Show may be gone when the player
    // taps.
    view.m_Btn_Get->onClick.Add(this, [this, row] { mOnGet(row); });
    view.m_Btn_Go->onClick.Add(this, [this, row] { mOnGo(row); });
}
