/*
 * Shows the missions left in the player's current part, the rewards for whole parts and, in a
 * second window, the details of one mission. MakeItem and ProgressPartRewards combine config rows
 * with the state in TaskService into models, and the Set functions draw them. A tap on a mission
 * claims it or opens its details. Claims wait for the server, show the items and rebuild the lists
 * from the service's state, so the window keeps no progress of its own.
 */
#include "ui/tasks/task_progress_window.h"

#include <algorithm>

#include "config/l_tasks_raw.h"
#include "config/localized_units.h"
#include "config/task_progress_stage_reward_raw.h"
#include "engine/ui/scroll_pane.h"
#include "framework/assets/asset_paths.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "items/rewards.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/show_progress.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_TaskProgressDesc_Main.h"
#include "ui/lobby/UI_TaskProgress_Item_Transition.h"
#include "ui/lobby/UI_TaskProgress_Main.h"
#include "ui/lobby/UI_TaskProgress_Reward_Item.h"
#include "ui/lobby/lobby_window.h"
#include "ui/tasks/task_guide_controller.h"

namespace {

const protocol::ProgressTaskInfo& ProgressInfo() {
    return Service<TaskService>().Data().ProgressTaskList.ProgressTaskInfo();
}

// Counts the config rows of a part, whatever the player's progress; a part without rows gives 0.
int64_t TasksOfPart(int part) {
    return std::ranges::count(task_progress_raw::GetDataList(), part, &task_progress_raw::part);
}

std::string TypeNameOf(const task_progress_raw& row) {
    return Loc(fmt::format("LOC_PROGRESS_TASK_TYPE_{}", row.progress_task_type));
}

ProgressTaskItem MakeItem(const task_progress_raw& row) {
    TaskService& tasks = Service<TaskService>();
    ProgressTaskItem item;
    item.Row = &row;
    // Only the mission being done now counts as unlocked, so the later ones of the part are drawn
    // as locked. The comparison by cmp_equal stays right if the two ids differ in signedness.
    item.IsUnlock = std::cmp_equal(row.id, ProgressInfo().part_info().cur_doing_task_id());
    item.IsFinished = tasks.IsProgressFinished(row.id);
    if (const ProgressTaskData* task = tasks.GetProgressTask(row.id)) {
        item.TotalProgress = task->TaskTotalProgressCount();
        // Caps the count at the total, so 12 of 10 is shown as 10/10.
        item.Progress = std::min<int64_t>(task->TaskProgressCount(), item.TotalProgress);
        // Shows a finished task as complete, even if an update of the game has increased its total since.
        if (item.IsFinished) item.Progress = item.TotalProgress;
    }
    temp_bag::GetRewardList(row.reward_in_temp_bag, item.RewardList);
    // Appends to what the line above put in, so that the rewards from both sources form one list.
    std::ranges::copy(ItemsOfPackage(row.reward), std::back_inserter(item.RewardList));
    return item;
}

}  // namespace

// Spreads the total number of awarded tasks over the parts in table order, so the table must list
// the parts in the order of play. With 7 tasks awarded and parts of 5, 4 and 6 tasks, where a part
// is finished once all its tasks are awarded, the parts get 5, 2 and 0.
std::vector<ProgressPartReward> ProgressPartRewards() {
    std::vector<ProgressPartReward> rewards;
    int left = static_cast<int>(ProgressInfo().total_awarded_task_num());
    for (const auto* row : task_progress_stage_reward_raw::GetDataList()) {
        ProgressPartReward& reward = rewards.emplace_back();
        reward.Row = row;
        reward.TaskTotalNum = static_cast<int>(TasksOfPart(row->id));
        reward.AwardedTaskNum = std::min(left, reward.TaskTotalNum);
        reward.IsReceived = std::ranges::count(ProgressInfo().taked_part_award_parts(), row->id) > 0;
        reward.RewardList = ItemsOfPackage(row->reward);
        // A finished part passes on what is left over; after an unfinished one, the later parts
        // get 0.
        left = reward.IsFinished() ? left - reward.TaskTotalNum : 0;
    }
    return rewards;
}

LobbyCommonTopBar UITaskProgressWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_PROGRESS_TASK_TITLE", Guard(this, &UITaskProgressWindow::Back));
}

std::string UITaskProgressWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UITaskProgressWindow::Init() {
    UINavigationWindow::Init();
    // Created here because it needs the list from the layout. OnShow dereferences it, so Init has
    // to come first.
    mTransitions.emplace(*mMain->m_TaskList);
}

void UITaskProgressWindow::OnShow() {
    UINavigationWindow::OnShow();
    // An update that arrives while the window is listening redraws the missions only. The rewards
    // for parts depend on awarded tasks and are redrawn after a claim.
    Listen(Service<TaskService>().OnUpdateProgressTasksNtfMsgRsp, [this](const auto&) { UpdateItemModelList(); });
    UpdateItemModelList();
    UpdatePartRewardList();
    // Scrolling and the transition come after the lists are filled, so that they act on the new
    // entries.
    mMain->m_TaskList->GetScrollPane()->SetShareX(0);
    mTransitions->PlayAllItemsTransition();
}

// --- Missions

void UITaskProgressWindow::UpdateItemModelList() {
    using Page = Layout::Page_c1;
    const auto& part = ProgressInfo().part_info();
    std::vector<ProgressTaskItem> items;
    // Once the last reward is taken, the list stays empty, which selects the done page below.
    if (!ProgressInfo().taked_last_task_award()) {
        int lastPart = 0;
        for (const task_progress_raw* row : task_progress_raw::GetDataList()) {
            // Stands before the filter, since the highest part has to be found among all rows.
            lastPart = std::max(lastPart, row->part);
            // Leaves out the missions before the current one: in part 2 with mission 12 being
            // done, the list has the rows of part 2 from id 12 on.
            if (std::cmp_equal(row->part, part.part()) && std::cmp_greater_equal(row->id, part.cur_doing_task_id()))
                items.push_back(MakeItem(*row));
        }
        // An item without a Row stands for the entry that announces the next part. The last part
        // gets no such entry.
        if (std::cmp_less(part.part(), lastPart)) items.emplace_back();
    }
    mMain->m_c1->SetSelectedPage(items.empty() ? Page::done : Page::open);
    mMain->m_TaskList->Fill<lobby::UI_TaskProgress_Item_Transition>(items,
                                                                    Guard(this, &UITaskProgressWindow::SetTaskItem));
}

void UITaskProgressWindow::SetTaskItem(lobby::UI_TaskProgress_Item_Transition& item, const ProgressTaskItem& model) {
    using View = lobby::UI_TaskProgress_Item;
    View& view = *item.m_TaskItem;
    // Captures a copy of the model, because the vector it comes from is local to
    // UpdateItemModelList and gone by the time of a tap.
    view.onClick.Add(this, [this, model] { OnTaskClick(model); });
    // The entry for the next part ignores taps, which also keeps a model without a Row from
    // reaching OnTaskClick and the details window.
    view.SetTouchable(model.Row);
    view.m_c2->SetSelectedPage(model.Row ? View::Page_c2::task : View::Page_c2::part);
    if (!model.Row) {
        // While part 2 is being played, this entry announces part 3 and its number of tasks.
        const int next = static_cast<int>(ProgressInfo().part_info().part()) + 1;
        view.m_c1->SetSelectedPage(View::Page_c1::current);
        view.m_PartName->SetText(Loc("LOC_TASK_PROGRESS_PART_TIPS", next));
        view.m_PartTips->SetText(Loc("LOC_TASK_PROGRESS_NEW_PART_TIPS", TasksOfPart(next)));
        return;
    }
    const bool isClaimable = model.IsUnlock && model.IsFinished;
    view.needsRest = !isClaimable;  // ignore rapid taps, except to claim rewards
    view.m_c1->SetSelectedPage(!model.IsUnlock ? View::Page_c1::locked
                               : isClaimable   ? View::Page_c1::claimable
                                               : View::Page_c1::current);
    view.m_TypeIcon->SetUrl(GlobalDefine::UI_TASK_PROGRESS_TYPE_ICON + std::to_string(model.Row->progress_task_type));
    view.m_TypeName->SetText(TypeNameOf(*model.Row));
    view.m_TaskDesc->SetText(Loc<l_tasks_raw>(model.Row->desc));
    view.m_ProgressBar->SetMax(static_cast<float>(model.TotalProgress));
    view.m_ProgressBar->SetValue(static_cast<float>(model.Progress));
    view.m_ProgressNum->SetText(fmt::format("{}/{}", ShortAmount(model.Progress), ShortAmount(model.TotalProgress)));
    // Taps on claimable rewards must claim them, instead of showing their tooltips.
    view.m_List_Reward->SetTouchable(!isClaimable);
    // Clears the buttons first, since the loop only adds and an entry filled twice would show its
    // rewards twice.
    view.m_List_Reward->RemoveChildrenToPool();
    for (const auto& reward : model.RewardList) {
        ui::Object* button = view.m_List_Reward->AddItemFromPool(reward->CommonItemStateViewUrl());
        // A cast to a reference throws if it fails, so the component behind the URL has to
        // implement both interfaces.
        dynamic_cast<ICommonItemView&>(*button).SetCommonItemData(reward);
        dynamic_cast<ICommonItemStateView&>(*button).SetStateType(isClaimable ? ItemStateType::Hint
                                                                              : ItemStateType::Normal);
    }
}

// Uses the same test as SetTaskItem, so a tap claims the reward exactly when the entry is drawn as
// claimable.
void UITaskProgressWindow::OnTaskClick(const ProgressTaskItem& model) {
    if (model.IsUnlock && model.IsFinished) {
        TakeTaskReward(model);
        return;
    }
    UIWindowManager::Instance().ShowWindow<UITaskProgressDescWindow>(
        Unguarded([model](UITaskProgressDescWindow* details) { details->SetTask(model); }));
}

// Takes the model by value, because the coroutine goes on after the tap's handler has returned. If
// the request fails, no items are shown and the lists stay as they are.
Task<> UITaskProgressWindow::TakeTaskReward(ProgressTaskItem model) {
    if (!co_await AskServer(Service<TaskService>().SendTakeProgressTaskAwardReqMsg(model.Row->id))) co_return;
    UIClaimItemsWindow::Show(model.RewardList);
    UpdateItemModelList();
    // An awarded mission also counts towards its part, so the second list has to follow.
    UpdatePartRewardList();
}

// --- Rewards for parts

void UITaskProgressWindow::UpdatePartRewardList() {
    lobby::UI_TaskProgress_Rewards& panel = *mMain->m_RewardPanel;
    const std::vector<ProgressPartReward> rewards = ProgressPartRewards();
    const auto finished = std::ranges::count_if(rewards, &ProgressPartReward::IsFinished);
    // Shows the number of the part being played, hence the 1 added: with 2 of 5 parts finished it
    // reads 3/5. After the last reward that would give 6/5, so the number of parts is used
    // instead.
    panel.m_PartNum->SetText(fmt::format(
        "{}/{}", ProgressInfo().taked_last_task_award() ? std::ssize(rewards) : finished + 1, rewards.size()));
    panel.m_TaskNum->SetText(
        fmt::format("{}/{}", ProgressInfo().total_awarded_task_num(), task_progress_raw::GetDataList().size()));
    panel.m_list->Fill<lobby::UI_TaskProgress_Reward_Item>(rewards, Guard(this, &UITaskProgressWindow::SetPartReward));
}

void UITaskProgressWindow::SetPartReward(lobby::UI_TaskProgress_Reward_Item& item, const ProgressPartReward& reward) {
    ShowProgress(*item.m_ProgressBar, *item.m_ProgressNum, reward.AwardedTaskNum, reward.TaskTotalNum);
    item.m_Item->SetVisible(!reward.RewardList.empty());
    // A part without items shows just its progress; returning here keeps front() from being called
    // on an empty list and adds no tap handler.
    if (reward.RewardList.empty()) return;
    item.m_Item->SetCommonItemData(reward.RewardList.front());
    item.m_Item->SetStateType(!reward.IsFinished() ? ItemStateType::Normal
                              : reward.IsReceived  ? ItemStateType::Received
                                                   : ItemStateType::Hint);
    // A finished part gets no tooltip, so that a tap on it is free for claiming. An unfinished one
    // shows what it will give.
    item.m_Item->SetCommonItemTipsType(reward.IsFinished() ? CommonItemTipsType::None : CommonItemTipsType::Default);
    item.m_Item->onClick.Add(this, [this, reward] { TakePartReward(reward); });
}

// Checks the state itself, because SetPartReward adds the handler to unfinished and received
// rewards too. The copy is as old as the last redraw of the list.
Task<> UITaskProgressWindow::TakePartReward(ProgressPartReward reward) {
    if (!reward.IsFinished() || reward.IsReceived) co_return;
    if (!co_await AskServer(Service<TaskService>().SendTakeProgressTaskPartAwardReqMsg(reward.Row->id))) co_return;
    UIClaimItemsWindow::Show(reward.RewardList);
    UpdatePartRewardList();
}

// --- Details of a mission

void UITaskProgressDescWindow::Init() {
    UIWindow::Init();
    lobby::UI_TaskDesc& panel = *mMain->m_Desc;
    HideOnClick({mMain->m_Bg, panel.m_Frame->m_Button_Close, panel.m_Btn_Cancel});
    // OnTaskClick claims finished missions directly and opens this window for the others, so the
    // button for claiming has no use here.
    panel.m_Btn_Get->SetVisible(false);
    panel.m_Btn_Go->onClick.Add(this, &UITaskProgressDescWindow::OnGoClick);
}

// The model must have a Row. It is copied, since OnGoClick reads it long after the caller's object
// may be gone.
void UITaskProgressDescWindow::SetTask(const ProgressTaskItem& model) {
    mTaskItemModel = model;
    lobby::UI_TaskDesc& panel = *mMain->m_Desc;
    panel.m_c1->SetSelectedPage(model.IsUnlock ? lobby::UI_TaskDesc::Page_c1::open
                                               : lobby::UI_TaskDesc::Page_c1::locked);
    panel.m_Frame->m_title->SetText(TypeNameOf(*model.Row));
    panel.m_desc->SetText(Loc<l_tasks_raw>(model.Row->desc_long));
    FillItems(*panel.m_List_Reward, model.RewardList);
}

void UITaskProgressDescWindow::OnGoClick() {
    // A mission that isn't the current one shows a toast and leaves the window open.
    if (!mTaskItemModel.IsUnlock) return Toast::ShowLocId("LOC_TASK_PROGRESS_DESC_GO_TIPS");
    const int target = mTaskItemModel.Row->target;
    // Hides the window before the guide starts, so that it doesn't cover the page or the buttons
    // the guide points at. The target is read beforehand, so nothing below needs the window's
    // model.
    Hide();
    TaskGuideController::Start(target);
}

WINDOW(UITaskProgressWindow, .fullScreen = true)
WINDOW(UITaskProgressDescWindow, .layer = UILayerOrder::POP, .blurred = true)
