// The challenges, with a tab for each type. Claiming the reward of a type's current part opens the next part.
#pragma once

#include <optional>

#include "base/task.h"
#include "items/item_list.h"
#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/red_point/red_points.h"

struct task_challenge_raw;

namespace lobby {
class UI_TaskChallengeDesc_Main;
class UI_TaskChallenge_Item_Transition;
class UI_TaskChallenge_Main;
}  // namespace lobby

enum class TaskStatusType;

// Pairs a challenge's config row with the player's progress on it, so that one value can fill a
// list entry, open the details and be claimed.
struct ChallengeTaskItem {
    // Null in a default-constructed item, so a row has to be set before anything reads it.
    const task_challenge_raw* Row = nullptr;
    int64_t Progress = 0, TotalProgress = 0;
    TaskStatusType Status{};
    CommonItemList RewardList;
};

class UITaskChallengeWindow : public NavigationWindowOf<lobby::UI_TaskChallenge_Main>, public ICommonTopBar {
public:
    static void Open(int taskType);  // 0 selects the default tab

    void ShowTab(int taskType);

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;
    void Back() override;

private:
    void Init() override;
    void OnShow() override;
    void MakeTabs();

    void SetTaskType(int taskType);
    void UpdateTaskList();
    void UpdatePartPanel();
    void SetTaskItem(lobby::UI_TaskChallenge_Item_Transition& item, const ChallengeTaskItem& model);
    void OpenDetails(const ChallengeTaskItem& model, bool canClaim);

    CommonItemList PartRewards() const;
    Task<> TakePartReward();
    // Takes the item by value, because a coroutine can go on after its caller's object is gone.
    Task<> TakeTaskReward(ChallengeTaskItem model);

    std::vector<int> mTypes;
    std::vector<ChallengeTaskItem> mItems;
    int mTaskType = 0, mDefaultSelectTab = 0;
    // Optional, so the window can be constructed before the controller is; it must hold a value
    // before it is dereferenced.
    std::optional<ListTransitionController> mTransitions;
    RedPoints mRedPoints;
};

class UITaskChallengeDescWindow : public WindowOf<lobby::UI_TaskChallengeDesc_Main> {
public:
    void SetTask(const ChallengeTaskItem& model);
    // Hands over the whole item, so the subscriber needs no access to the private copy below.
    Callback<void(const ChallengeTaskItem&)> OnTakeReward;

private:
    void Init() override;

    // Held by value, so it doesn't depend on how long the argument of SetTask lives.
    ChallengeTaskItem mTaskItemModel;
};
