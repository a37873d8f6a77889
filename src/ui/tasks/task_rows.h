#pragma once

#include <optional>

#include "items/item_list.h"
#include "ui/common/list_transition_controller.h"

class TaskDataBase;
struct task_target_raw;

namespace lobby {
class UI_TaskList;
class UI_Task_Item_Transition;
}  // namespace lobby

enum class TaskStatusType { UnCompleted, AvaReceive, Received, Locked };
TaskStatusType StatusOfTask(bool isFinished, bool isAwarded);

struct TaskRow {
    int CfgId = 0;
    std::string Dec;
    int64_t Progress = 0, TotalProgress = 0;
    TaskStatusType Status = TaskStatusType::UnCompleted;
    CommonItemList RewardItems;
    int HiddenReward = 0;  // id of a reward that is not displayed; 0 for none
    int TargetId = 0;
    std::vector<int> PreCondition;
    bool IsUnlock = true;  // if false, the button tells the player why
    bool HasWay = true;    // whether a button leads to the screen where the player can do the task
};

// `task` is null if the task has not begun.
TaskRow MakeTaskRow(int id, const std::string& descKey, const task_target_raw* target, const TaskDataBase* task);

void SortTaskRows(std::vector<TaskRow>& rows);  // claimable, then unfinished, then claimed

class TaskRowList : public Tracked {
public:
    using Tap = Callback<void(const TaskRow&)>;
    TaskRowList(lobby::UI_TaskList& component, Tap onGet, Tap onGo);

    void Show(const std::vector<TaskRow>& rows);
    void ScrollToTop();
    void PlayTransition() { mTransitions.PlayAllItemsTransition(); }

private:
    void SetTaskItem(lobby::UI_Task_Item_Transition& item, const TaskRow& row);

    ui::List& mList;
    const Tap mOnGet, mOnGo;
    ListTransitionController mTransitions;
};
