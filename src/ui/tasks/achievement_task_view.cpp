/*
 * Joins the achievement config table with the player's progress, shows the result as a sorted list
 * and claims rewards. Showing the view and an update from TaskService both rebuild the whole list.
 * A claim waits for the server's answer, then shows the items kept in the row and rebuilds the
 * list.
 */
#include "ui/tasks/achievement_task_view.h"

#include "items/item_packages.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/lobby/UI_Task_Career_Main.h"
#include "ui/tasks/task_guide_controller.h"

void UIAchievementTaskView::Init() {
    mList.emplace(*mMain->m_TaskList, Guard(this, [this](const TaskRow& row) { TakeTaskItemReward(row); }),
                  Unguarded([](const TaskRow& row) { TaskGuideController::Start(row.TargetId); }));
}

void UIAchievementTaskView::OnShow() {
    Listen(Service<TaskService>().OnUpdateAchievementTasksNtfMsgRsp, [this](const auto&) { UpdateTaskList(); });
    UpdateTaskList();
    mList->ScrollToTop();
    mList->PlayTransition();
}

void UIAchievementTaskView::UpdateTaskList() {
    std::vector<TaskRow> rows;
    for (const task_achievement_raw* achievement : task_achievement_raw::GetDataList()) {
        // The loop runs over the config table, so an achievement gets a row whatever progress the
        // service holds for it.
        const TaskDataBase* task = Service<TaskService>().GetAchievementTask(achievement->id);
        TaskRow& row =
            rows.emplace_back(MakeTaskRow(achievement->id, achievement->desc, achievement->TaskTarget(), task));
        row.RewardItems = ItemsOfPackage(achievement->reward);
    }
    SortTaskRows(rows);
    mList->Show(rows);
}

// The row is passed by value because the coroutine still needs it after the wait, when the list
// may have been rebuilt.
Task<> UIAchievementTaskView::TakeTaskItemReward(TaskRow row) {
    if (row.Status != TaskStatusType::AvaReceive) co_return;
    if (!co_await AskServer(Service<TaskService>().SendTakeAchievementTaskAwardReqMsg(row.CfgId))) co_return;
    UIClaimItemsWindow::Show(row.RewardItems);
    UpdateTaskList();
}
