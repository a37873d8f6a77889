/*
 * Declares the view that lists the achievements with their progress and lets the player claim the
 * finished ones.
 */
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"
#include "ui/tasks/task_rows.h"

namespace lobby {
class UI_Task_Career_Main;
}

class UIAchievementTaskView : public ViewOf<lobby::UI_Task_Career_Main> {
private:
    void Init() override;
    void OnShow() override;
    void UpdateTaskList();
    Task<> TakeTaskItemReward(TaskRow row);

    std::optional<TaskRowList> mList;
};
