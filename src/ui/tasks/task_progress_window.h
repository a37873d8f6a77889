// The missions: a long sequence of tasks, in parts with their own rewards.
#pragma once

#include <optional>

#include "base/task.h"
#include "items/item_list.h"
#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

struct task_progress_raw;
struct task_progress_stage_reward_raw;

namespace lobby {
class UI_TaskProgressDesc_Main;
class UI_TaskProgress_Item_Transition;
class UI_TaskProgress_Main;
class UI_TaskProgress_Reward_Item;
}  // namespace lobby

struct ProgressTaskItem {
    const task_progress_raw* Row = nullptr;  // null for the last item, which only announces more missions
    int64_t Progress = 0, TotalProgress = 0;
    bool IsUnlock = false;  // whether this is the current mission
    bool IsFinished = false;
    CommonItemList RewardList;
};

struct ProgressPartReward {
    const task_progress_stage_reward_raw* Row = nullptr;
    int AwardedTaskNum = 0, TaskTotalNum = 0;
    bool IsReceived = false;
    CommonItemList RewardList;

    // Compares the two counts alone: 3 of 5 gives false, 5 of 5 gives true. A default object has 0
    // of 0 and so counts as finished. IsReceived plays no part, so whether the reward was already
    // taken has to be read separately.
    bool IsFinished() const { return AwardedTaskNum >= TaskTotalNum; }
};

std::vector<ProgressPartReward> ProgressPartRewards();

class UITaskProgressWindow : public NavigationWindowOf<lobby::UI_TaskProgress_Main>, public ICommonTopBar {
public:
    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;

    void UpdateItemModelList();
    void SetTaskItem(lobby::UI_TaskProgress_Item_Transition& item, const ProgressTaskItem& model);
    void OnTaskClick(const ProgressTaskItem& model);
    // Takes the model by value, so the asynchronous work keeps its own copy even if the list is
    // filled again meanwhile. Only the config row behind Row is shared.
    Task<> TakeTaskReward(ProgressTaskItem model);

    void UpdatePartRewardList();
    void SetPartReward(lobby::UI_TaskProgress_Reward_Item& item, const ProgressPartReward& reward);
    Task<> TakePartReward(ProgressPartReward reward);

    // Empty until it is emplaced, because the controller is built from a list component; it must
    // not be dereferenced before that.
    std::optional<ListTransitionController> mTransitions;
};

class UITaskProgressDescWindow : public WindowOf<lobby::UI_TaskProgressDesc_Main> {
public:
    void SetTask(const ProgressTaskItem& model);

private:
    void Init() override;
    void OnGoClick();

    // A copy, so the window does not depend on the caller's object. Row stays null until SetTask
    // provides a model.
    ProgressTaskItem mTaskItemModel;
};
