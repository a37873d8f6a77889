#include "ui/tasks/welfare_task_view.h"

#include <algorithm>

#include "items/item_packages.h"
#include "services/service_manager.h"
#include "services/tasks/welfare_service.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/lobby/UI_Task_Welfare_Main.h"
#include "ui/tasks/task_guide_controller.h"

namespace {

// What the activity does not know can never be claimed, so what follows stays hidden.
bool IsShown(const WelfareTaskData& task, const std::vector<WelfareTaskData>& all) {
    if (task.IsAwarded() && !task.Config->IsLastTask()) return false;
    return std::ranges::all_of(task.Config->pre_task, [&](int id) {
        return std::ranges::any_of(
            all, [&](const WelfareTaskData& other) { return other.Config->id == id && other.IsAwarded(); });
    });
}

TaskRow MakeRow(const WelfareTaskData& task) {
    TaskRow row = MakeTaskRow(task.Config->id, task.Config->desc, task.Config->TaskTarget(), nullptr);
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
    std::vector<TaskRow> rows;
    if (const WelfareActivityData* welfare = Service<WelfareService>().ActivityData())
        for (const WelfareTaskData& task : welfare->Tasks)
            if (IsShown(task, welfare->Tasks)) rows.push_back(MakeRow(task));
    SortTaskRows(rows);
    mList->Show(rows);
}

void UIWelfareTaskView::OnTakeTaskRewards(const WelfareTaskData& task) {
    UpdateTaskList();
    UIClaimItemsWindow::Show(task.Config->reward);
}
