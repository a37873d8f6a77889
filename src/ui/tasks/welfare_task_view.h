// A new player's first tasks. Shows the next task of each chain, or the last one if all are done.
#pragma once

#include "ui/framework/ui_view.h"
#include "ui/tasks/task_rows.h"

struct WelfareTaskData;

namespace lobby {
class UI_Task_Welfare_Main;
}

class UIWelfareTaskView : public ViewOf<lobby::UI_Task_Welfare_Main> {
private:
    void Init() override;
    void OnShow() override;
    void UpdateTaskList();
    void OnTakeTaskRewards(const WelfareTaskData& task);

    std::optional<TaskRowList> mList;
};
