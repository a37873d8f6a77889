// Today's advanced tasks, and the rewards for finishing several of them.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"
#include "ui/tasks/task_rows.h"

struct task_advanced_stage_reward_raw;

namespace lobby {
class UI_AdvancedReward_Item;
class UI_Task_Advanced_Main;
}  // namespace lobby
namespace protocol {
class ItemChgNtfMsg;
class RefreshAdvancedTaskAckMsg;
}  // namespace protocol

class UIAdvanceTaskView : public ViewOf<lobby::UI_Task_Advanced_Main> {
public:
    // Needs Init to have run, because mList is empty until then.
    void TabSelected() { mList->PlayTransition(); }

private:
    void Init() override;
    void OnShow() override;

    void UpdateItemList();
    void UpdateStageItemList();
    // previous is the threshold of the stage before, or 0 for the first one.
    void ShowStage(lobby::UI_AdvancedReward_Item& item, const task_advanced_stage_reward_raw& stage, int previous);
    void OnRefreshTasks(const protocol::RefreshAdvancedTaskAckMsg& answer);

    Task<> TakeTaskReward(TaskRow row);
    // The config row is read again after the server's answer, so it must outlive the wait.
    Task<> TakeTaskStageReward(const task_advanced_stage_reward_raw* stage);
    static void ShowRewardsFromBag(const protocol::ItemChgNtfMsg& notice);

    // Created in Init, because it is built on the m_TaskList of the view's panel.
    std::optional<TaskRowList> mList;
};
