/*
 * Shows the player's available advanced tasks and a strip of extra rewards for the number of tasks
 * finished. Both parts are rebuilt from the TaskService data and the config tables when the view
 * is shown, and one or both when the service reports a change. A claim checks the state, waits for
 * the server's answer and then refreshes its own part. Received items can also reach the screen
 * through the bag's change notice, which ShowRewardsFromBag filters by its source.
 */
#include "ui/tasks/advance_task_view.h"

#include "config/item_package_raw.h"
#include "config/localized_units.h"
#include "config/task_advanced_stage_reward_raw.h"
#include "framework/time_manager.h"
#include "items/item_kinds.h"
#include "items/item_packages.h"
#include "items/rewards.h"
#include "protocol/item/item_bag.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/show_progress.h"
#include "ui/lobby/UI_AdvancedReward_Item.h"
#include "ui/lobby/UI_Task_Advanced_Main.h"
#include "ui/tasks/task_guide_controller.h"

namespace {

AdvancedTaskList& AdvancedTasks() { return Service<TaskService>().Data().AdvancedTaskList; }

// Joins two sources in a fixed order: first the items of the temporary bag, then those of the
// ordinary package.
CommonItemList RewardsOf(const task_advanced_raw& row) {
    CommonItemList rewards;
    temp_bag::GetRewardList(row.reward_in_temp_bag, rewards);
    CollectCommonItemsFromPackage(item_package_raw::GetData(row.reward), rewards);
    return rewards;
}

}  // namespace

void UIAdvanceTaskView::Init() {
    mList.emplace(*mMain->m_TaskList, Guard(this, [this](const TaskRow& row) { TakeTaskReward(row); }),
                  Unguarded([](const TaskRow& row) { TaskGuideController::Start(row.TargetId); }));
    Service<UniversalBagService>().onChangedItemRsp.Add(this, &UIAdvanceTaskView::ShowRewardsFromBag);
}

void UIAdvanceTaskView::OnShow() {
    TaskService& tasks = Service<TaskService>();
    Listen(tasks.OnRefreshAdvancedTaskAckMsgRsp, &UIAdvanceTaskView::OnRefreshTasks);
    Listen(tasks.OnUpdateAdvancedTasksNtf, [this](const auto&) {
        UpdateItemList();
        UpdateStageItemList();
    });
    // This event changes the stage strip alone, so the task list is not rebuilt.
    Listen(tasks.OnResetAdvancedTaskFinishedTaskNumStageNtfMsgRsp, &UIAdvanceTaskView::UpdateStageItemList);
    UpdateItemList();
    UpdateStageItemList();
    mList->ScrollToTop();
    TabSelected();
    Every(1000, [this] {
        // The refresh time is read again on each tick, so the countdown follows when the service
        // receives a new one.
        const int64_t left = Service<TaskService>().Data().AdvanceTaskNextRefreshTime - ServerNow();
        mMain->m_CountDown->m_title->SetText(HotfixUtils::TimeToLocString(left));
    });
}

void UIAdvanceTaskView::OnRefreshTasks(const protocol::RefreshAdvancedTaskAckMsg& answer) {
    if (answer.ret() == protocol::RcTime) return;  // no error message, because TaskService repeats the request
    // The helper returns true when it has shown an error; the list is then left as it was.
    if (!CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::RefreshAdvancedTaskAckMsg>(answer.ret(),
                                                                                                 "LOC_ERROR"))
        UpdateItemList();
}

// --- Tasks

void UIAdvanceTaskView::UpdateItemList() {
    std::vector<TaskRow> rows;
    for (const AdvancedTaskData* task : AdvancedTasks().AvailableTaskList()) {
        const task_advanced_raw* advanced = task->RawData();
        // A task without a config row has no text, target or reward to show, so it is skipped.
        if (!advanced) continue;
        TaskRow& row = rows.emplace_back(MakeTaskRow(advanced->id, advanced->desc, advanced->TaskTarget(), task));
        row.RewardItems = RewardsOf(*advanced);
        row.HasWay = TaskGuideController::NeedGuideJump(row.TargetId);
    }
    SortTaskRows(rows);
    mList->Show(rows);
}

Task<> UIAdvanceTaskView::TakeTaskReward(TaskRow row) {
    if (row.Status != TaskStatusType::AvaReceive) co_return;
    if (!co_await AskServer(Service<TaskService>().SendTakeAdvancedTaskAwardAckMsg(row.CfgId))) co_return;
    const task_advanced_raw* task = task_advanced_raw::GetData(row.CfgId);
    // The row's items are shown here just for a task with a temporary bag. For other tasks the
    // window comes from ShowRewardsFromBag, once the bag's notice arrives.
    if (task && task->reward_in_temp_bag > 0) UIClaimItemsWindow::Show(row.RewardItems);
    UpdateItemList();
}

// Shows the items that the player has received, because some rewards are random.
void UIAdvanceTaskView::ShowRewardsFromBag(const protocol::ItemChgNtfMsg& notice) {
    // The bag reports changes from other sources too, and those must not open a reward window
    // here.
    if (notice.source() != protocol::IcsTakeAdvancedTaskAward) return;
    CommonItemList items;
    // Decreases are left out, and the amount shown is the gain.
    for (const auto& change : notice.count_change())
        if (change.change() > 0)
            items.push_back(std::make_shared<UniversalItemData>(static_cast<int>(change.cfg_id()), change.change()));
    UIClaimItemsWindow::Show(items);
}

// --- Rewards for the number of finished tasks

void UIAdvanceTaskView::UpdateStageItemList() {
    ui::List& strip = *mMain->m_RewardPanel->m_list;
    strip.RemoveChildrenToPool();
    // Holds the threshold of the stage before. The config rows must be in ascending order of
    // finish_task_num, because each bar covers the distance between two neighbouring thresholds.
    int previous = 0;
    for (const auto* stage : task_advanced_stage_reward_raw::GetDataList()) {
        ShowStage(dynamic_cast<lobby::UI_AdvancedReward_Item&>(*strip.AddItemFromPool()), *stage, previous);
        previous = stage->finish_task_num;
    }
}

void UIAdvanceTaskView::ShowStage(lobby::UI_AdvancedReward_Item& item, const task_advanced_stage_reward_raw& stage,
                                  int previous) {
    const int total = static_cast<int>(AdvancedTasks().AdvancedTaskInfo().total_finished_task_num());
    const bool isAwarded = Service<TaskService>().IsAdvanceTaskStageAwarded(stage.finish_task_num);
    const bool isFinished = total >= stage.finish_task_num;
    // The bar measures progress inside this stage, while the text below compares the full total
    // with the threshold. With thresholds 3 and 5 and a total of 4, the second stage gets a bar of
    // 1 out of 2 and the text 4/5.
    ShowProgress(*item.m_ProgressBar, std::min(total, stage.finish_task_num) - previous,
                 stage.finish_task_num - previous);
    item.m_ProgressNum->SetText(fmt::format("{}/{}", total, stage.finish_task_num));

    const CommonItemList rewards = ItemsOfPackage(stage.reward);
    auto& button = *item.m_Button_Item_S_Common;
    button.SetCommonItemData(rewards.empty() ? nullptr : rewards.front());
    // Awarded is tested first, because a claimed stage is normally finished as well and would
    // otherwise still show the hint.
    button.SetStateType(isAwarded ? ItemStateType::Received : isFinished ? ItemStateType::Hint : ItemStateType::Normal);
    // A finished stage shows no item tips, which leaves the tap for claiming; before that, a tap
    // can tell what the reward is.
    button.SetCommonItemTipsType(isFinished ? CommonItemTipsType::None : CommonItemTipsType::Default);
    // The handler keeps the address of the config row, so the table must stay loaded as long as
    // the button can be tapped.
    button.onClick.Add(this, [this, &stage] { TakeTaskStageReward(&stage); });
}

Task<> UIAdvanceTaskView::TakeTaskStageReward(const task_advanced_stage_reward_raw* stage) {
    TaskService& tasks = Service<TaskService>();
    const uint32_t count = stage->finish_task_num;
    // The button gets its handler in every state, so unfinished and already claimed stages are
    // turned away here.
    if (!tasks.IsAdvanceTaskStageFinished(count) || tasks.IsAdvanceTaskStageAwarded(count)) co_return;
    // The server identifies a stage by its number of finished tasks, not by a row id.
    if (!co_await AskServer(tasks.SendTakeAdvancedTaskFinishedTaskNumStageAwardReqMsg(count))) co_return;
    // A stage whose package yields no items opens no window, but the strip is still refreshed.
    if (const CommonItemList rewards = ItemsOfPackage(stage->reward); !rewards.empty())
        UIClaimItemsWindow::Show(rewards);
    UpdateStageItemList();
}
