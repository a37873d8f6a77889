/*
 * Fills the list of welfare tasks and lets the player claim or start them. Whenever the view is
 * shown or a claim is reported, UpdateTaskList rebuilds the rows from the service's data. Claiming
 * only sends a request; the screen changes when OnTakeTaskRewards arrives.
 */
#include "ui/tasks/welfare_task_view.h"

#include <algorithm>

#include "items/item_packages.h"
#include "services/service_manager.h"
#include "services/tasks/welfare_service.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/lobby/UI_Task_Welfare_Main.h"
#include "ui/tasks/task_guide_controller.h"

namespace {

bool IsShown(const WelfareTaskData& task) {
    // An awarded task is hidden unless it is the last of its chain, so a finished chain keeps one
    // row.
    return Service<WelfareService>().IsOpen(task) && (!task.IsAwarded() || task.Config->IsLastTask());
}

TaskRow MakeRow(const WelfareTaskData& task) {
    TaskRow row = MakeTaskRow(task.Config->id, task.Config->desc, task.Config->TaskTarget(), nullptr);
    // Progress is capped at the total: 14 of 10 shows as 10 of 10.
    row.Progress = std::min<int64_t>(static_cast<int64_t>(task.ProgressValue()), row.TotalProgress);
    row.Status = StatusOfTask(task.IsFinished(), task.IsAwarded());
    row.RewardItems = ItemsOfPackage(task.Config->reward);
    return row;
}

}  // namespace

void UIWelfareTaskView::Init() {
    mList.emplace(*mMain->m_TaskList,
                  Unguarded([](const TaskRow& row) { Service<WelfareService>().RequestTakeTaskRewards(row.CfgId); }),
                  Unguarded([](const TaskRow& row) { TaskGuideController::Start(row.TargetId); }));
}

void UIWelfareTaskView::OnShow() {
    Listen(Service<WelfareService>().OnTakeTaskRewards, &UIWelfareTaskView::OnTakeTaskRewards);
    UpdateTaskList();
    mList->ScrollToTop();
    mList->PlayTransition();
}

void UIWelfareTaskView::UpdateTaskList() {
    // Without activity data the list is shown empty.
    std::vector<TaskRow> rows;
    if (const WelfareActivityData* welfare = Service<WelfareService>().ActivityData())
        for (const WelfareTaskData& task : welfare->Tasks)
            if (IsShown(task)) rows.push_back(MakeRow(task));
    SortTaskRows(rows);
    mList->Show(rows);
}

void UIWelfareTaskView::OnTakeTaskRewards(const WelfareTaskData& task) {
    UpdateTaskList();
    UIClaimItemsWindow::Show(task.Config->reward);
}
