/*
 * Fills a lobby tip about the missions and decides whether it should be visible. TryShow turns
 * away players who haven't completed the tutorial step or have taken the last reward, and then
 * lets UpdateUI refresh the content. An unclaimed reward for a part takes precedence over the
 * current mission. Without a reward to claim, the tip is wanted only until it has been shown once.
 */
#include "ui/tasks/task_progress_tip_view.h"

#include <algorithm>

#include "config/l_tasks_raw.h"
#include "config/loc.h"
#include "config/task_progress_stage_reward_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/common_item_data.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_TaskProgressTips_Main_Transition.h"
#include "ui/tasks/task_progress_window.h"
#include "ui/tutorial/tutorial_manager.h"

void UITaskProgressTipView::Init() {
    mMain->m_TaskProgressTips_Main->onClick.Add(this, &UITaskProgressTipView::OnShowProgressTaskWindow);
}

// From here on, TryShow returns true only while a reward is waiting.
void UITaskProgressTipView::OnShow() { mIsFirstShow = false; }

void UITaskProgressTipView::OnShowProgressTaskWindow() {
    UIWindowManager::Instance().NavToShowWindow<UITaskProgressWindow>();
    TransitionHide();
}

bool UITaskProgressTipView::TryShow() {
    const auto& info = Service<TaskService>().Data().ProgressTaskList.ProgressTaskInfo();
    if (!TutorialManager::Instance().IsTutorialCompleted(protocol::TutorialCrew2) || info.taked_last_task_award())
        return false;
    // Has to run before the return, because it sets mIsPartOrTaskRewardShow.
    UpdateUI();
    return mIsFirstShow || mIsPartOrTaskRewardShow;
}

void UITaskProgressTipView::UpdateUI() {
    using Tip = lobby::UI_TaskProgressTips_Main;
    Tip& tip = *mMain->m_TaskProgressTips_Main;
    const auto rewards = ProgressPartRewards();
    // Takes the first part in table order that is finished but unclaimed, so several waiting
    // rewards come up one at a time.
    const auto part = std::ranges::find_if(
        rewards, [](const ProgressPartReward& reward) { return reward.IsFinished() && !reward.IsReceived; });
    mIsPartOrTaskRewardShow = part != rewards.end();
    if (mIsPartOrTaskRewardShow) {
        tip.m_c1->SetSelectedPage(Tip::Page_c1::part);
        tip.m_TypeName->SetText(Loc("LOC_TASK_PROGRESS_PART_TIPS", part->Row->id));
        tip.m_TaskDesc->SetText(Loc("LOC_TASK_TAP_TO_CLAIM"));
        // The check is needed because front() must not be called on an empty list.
        if (!part->RewardList.empty()) tip.m_TypeIcon->SetUrl(part->RewardList.front()->IconPath());
        return;
    }
    const ProgressTaskData* task = Service<TaskService>().Data().ProgressTaskList.CurrentTask();
    const task_progress_raw* row = task ? task->RawData() : nullptr;
    if (!row) return;
    // Sets the flag again, this time for the mission itself: finished but not awarded means that
    // there is something to claim.
    mIsPartOrTaskRewardShow = Service<TaskService>().IsProgressFinished(row->id) && !task->IsAwarded();
    tip.m_c1->SetSelectedPage(mIsPartOrTaskRewardShow ? Tip::Page_c1::finished : Tip::Page_c1::current);
    tip.m_TypeIcon->SetUrl(GlobalDefine::UI_TASK_PROGRESS_TYPE_ICON + std::to_string(row->progress_task_type));
    tip.m_TypeName->SetText(Loc(fmt::format("LOC_PROGRESS_TASK_TYPE_{}", row->progress_task_type)));
    tip.m_TaskDesc->SetText(Loc<l_tasks_raw>(row->desc));
}
