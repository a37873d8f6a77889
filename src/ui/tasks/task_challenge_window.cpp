/*
 * Shows challenge tasks by type, one tab for each, and of each type just the part that the player
 * has reached. SetTaskType is the centre: it stores the type, marks the tab and rebuilds mItems,
 * from which the list and the part panel are drawn. A task is claimed through the details window,
 * which hands the item back to this window by a callback; the reward for a whole part is claimed
 * from the panel. Both claims wait for the server and then rebuild the list, which also picks up a
 * newly started part.
 */
#include "ui/tasks/task_challenge_window.h"

#include <algorithm>
#include <set>

#include "base/text.h"
#include "config/item_package_raw.h"
#include "config/l_tasks_raw.h"
#include "config/task_challenge_part_reward_raw.h"
#include "engine/ui/scroll_pane.h"
#include "framework/assets/asset_paths.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/show_progress.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_TaskChallengeDesc_Main.h"
#include "ui/lobby/UI_TaskChallenge_Item_Transition.h"
#include "ui/lobby/UI_TaskChallenge_Main.h"
#include "ui/lobby/UI_TaskChallenge_Tab.h"
#include "ui/lobby/lobby_window.h"
#include "ui/tasks/task_guide_controller.h"
#include "ui/tasks/task_red_points.h"
#include "ui/tasks/task_rows.h"

namespace {

// The item points to its config row instead of copying it, so copies of the item depend on the
// table staying loaded.
ChallengeTaskItem MakeItem(const task_challenge_raw& row, const ChallengeTaskData& task) {
    ChallengeTaskItem item;
    item.Row = &row;
    item.TotalProgress = task.TaskTotalProgressCount();
    // Progress can run past the goal, so it is capped for display: a count of 12 with a goal of 10
    // becomes 10 of 10.
    item.Progress = std::min<int64_t>(task.TaskProgressCount(), item.TotalProgress);
    item.Status = StatusOfTask(task.IsFinished(), task.IsAwarded());
    item.RewardList = ItemsOfPackage(row.reward);
    return item;
}

}  // namespace

// Type 0 asks for no particular tab, and the window then keeps the one that OnShow opened.
void UITaskChallengeWindow::Open(int taskType) {
    UIWindowManager::Instance().NavToShowWindow<UITaskChallengeWindow>(
        Unguarded([taskType](UITaskChallengeWindow* reached) {
            if (reached && taskType != 0) reached->ShowTab(taskType);
        }));
}

LobbyCommonTopBar UITaskChallengeWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_TASK_CHALLENGE_TITLE", Guard(this, &UITaskChallengeWindow::Back));
}

std::string UITaskChallengeWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

// Forgets a tab requested through ShowTab, so that the next visit starts at the first type again.
void UITaskChallengeWindow::Back() {
    UINavigationWindow::Back();
    if (!mTypes.empty()) mDefaultSelectTab = mTypes.front();
}

void UITaskChallengeWindow::Init() {
    UINavigationWindow::Init();
    // The set removes duplicates and sorts, which fixes the order of the tabs: rows with the types
    // 2, 1, 2 give the tabs 1 and 2.
    std::set<int> types;
    for (const task_challenge_raw* row : task_challenge_raw::GetDataList()) types.insert(row->type);
    mTypes.assign(types.begin(), types.end());
    if (!mTypes.empty()) mDefaultSelectTab = mTypes.front();
    FillTexts(Guard(this, &UITaskChallengeWindow::MakeTabs));
    // Needs the tabs that MakeTabs creates through FillTexts, in the order of mTypes, because each
    // red point is bound to its type by index.
    for (int i = 0; i < std::ssize(mTypes); ++i) {
        auto& tab = dynamic_cast<lobby::UI_TaskChallenge_Tab&>(*mMain->m_TabList->ItemAt(i));
        mRedPoints.Add<TaskChallengeTabRedPointController>(tab.m_RedPoint, mTypes[i]);
    }
    mTransitions.emplace(*mMain->m_TaskList);
    mMain->m_PartPanel->m_Button_Claim->onClick.Add(this, &UITaskChallengeWindow::TakePartReward);
}

// Runs again at each change of type, since the selected mark is set while the tabs are filled.
void UITaskChallengeWindow::MakeTabs() {
    mMain->m_TabList->Fill<lobby::UI_TaskChallenge_Tab>(
        mTypes, Guard(this, [this](lobby::UI_TaskChallenge_Tab& tab, const int& type) {
            tab.SetText(Loc(fmt::format("LOC_CHALLENGE_TASK_TAB_{}", type)));
            tab.SetIcon(fmt::format("{}tab_{}", GlobalDefine::UI_TASK_CHALLENGE_TYPE_ICON, type));
            tab.SetSelected(type == mTaskType);
            // The type is captured by value, because the parameter is a reference that need not
            // outlive the call.
            tab.onClick.Add(this, [this, type] { SetTaskType(type); });
        }));
}

void UITaskChallengeWindow::OnShow() {
    UINavigationWindow::OnShow();
    // Opens the default tab and not mTaskType, so a tab chosen by tapping is not restored when the
    // window is shown again.
    ShowTab(mDefaultSelectTab);
    mRedPoints.Refresh();
}

// Unlike a tap on a tab, this also changes the default that OnShow uses. A type without a tab is
// ignored, and the current one stays.
void UITaskChallengeWindow::ShowTab(int taskType) {
    if (std::ranges::count(mTypes, taskType) == 0) return;
    mDefaultSelectTab = taskType;
    SetTaskType(taskType);
}

// mTaskType must be set first, because the tabs, the list and the panel all read it. Scrolling and
// the transition come last, as they work on the items just filled in.
void UITaskChallengeWindow::SetTaskType(int taskType) {
    mTaskType = taskType;
    MakeTabs();
    UpdateTaskList();
    mMain->m_TaskList->GetScrollPane()->SetShareY(0);
    mTransitions->PlayAllItemsTransition();
}

// --- The current part

void UITaskChallengeWindow::UpdateTaskList() {
    mItems.clear();
    // Without part info for the type, the list stays empty but is still drawn, which removes the
    // items of the former tab.
    if (const auto* part = Service<TaskService>().GetChallengeTaskPartInfo(mTaskType))
        for (const task_challenge_raw* row : task_challenge_raw::GetDataList())
            if (row->type == mTaskType && std::cmp_equal(row->part, part->part()))
                if (const ChallengeTaskData* task = Service<TaskService>().GetChallengeTask(row->id))
                    mItems.push_back(MakeItem(*row, *task));
    // Claimable tasks come first, because false sorts before true. The rest follow by the numeric
    // value of their status, and tasks with equal status by their order in the part.
    std::ranges::stable_sort(mItems, {}, [](const ChallengeTaskItem& item) {
        return std::tuple(item.Status != TaskStatusType::AvaReceive, item.Status, item.Row->order);
    });
    mMain->m_TaskList->Fill<lobby::UI_TaskChallenge_Item_Transition>(mItems,
                                                                     Guard(this, &UITaskChallengeWindow::SetTaskItem));
    // Must come after mItems is filled, because the panel counts the claimed tasks in it.
    UpdatePartPanel();
}

// Finds the config row for the current type and part. If the part info or the row is missing, the
// result is empty and the panel shows no rewards.
CommonItemList UITaskChallengeWindow::PartRewards() const {
    const auto* part = Service<TaskService>().GetChallengeTaskPartInfo(mTaskType);
    const auto* reward = task_challenge_part_reward_raw::GetFirstDataIf(
        [&](const auto& row) { return part && row.type == mTaskType && std::cmp_equal(row.part, part->part()); });
    CommonItemList items;
    if (reward) CollectCommonItemsFromPackage(item_package_raw::GetData(reward->reward), items);
    return items;
}

void UITaskChallengeWindow::UpdatePartPanel() {
    using Panel = lobby::UI_TaskChallenge_Part;
    Panel& panel = *mMain->m_PartPanel;
    const auto* part = Service<TaskService>().GetChallengeTaskPartInfo(mTaskType);
    // The number of parts is taken as the highest part number of the type, so rows with the parts
    // 1, 1, 2, 3 give 3. This needs parts that are numbered from 1 without gaps.
    int parts = 0;
    for (const task_challenge_raw* row : task_challenge_raw::GetDataList())
        if (row->type == mTaskType) parts = std::max(parts, row->part);
    panel.m_TypeName->SetText(Loc(fmt::format("LOC_CHALLENGE_TASK_TYPE_{}", mTaskType)));
    panel.m_PartNum->SetText(Loc("LOC_CHALLENGE_PART_PROGRESS", part ? part->part() : 0, parts));
    panel.m_TypeIcon->SetUrl(GlobalDefine::UI_TASK_CHALLENGE_TYPE_ICON + std::to_string(mTaskType));

    // Only claimed tasks count here: with 4 tasks, of which 2 are claimed and 1 is claimable, the
    // bar shows 2 of 4.
    const auto awarded = std::ranges::count(mItems, TaskStatusType::Received, &ChallengeTaskItem::Status);
    ShowProgress(*panel.m_ProgressBar, *panel.m_ProgressNum, awarded, mItems.size());

    // Both flags need part info, so a type without it always shows the open page with the button
    // disabled.
    const bool isTaken = part && part->awarded(), isDone = part && awarded == std::ssize(mItems);
    panel.m_c1->SetSelectedPage(isTaken  ? Panel::Page_c1::taken
                                : isDone ? Panel::Page_c1::claimable
                                         : Panel::Page_c1::open);
    panel.m_Button_Claim->SetEnabled(isDone && !isTaken);
    panel.m_List_Reward->RemoveChildrenToPool();
    for (const auto& item : PartRewards()) {
        ui::Object* button = panel.m_List_Reward->AddItemFromPool(item->CommonItemStateViewUrl());
        // The component behind the item's URL must implement both view interfaces, since a failed
        // cast to a reference throws.
        auto& view = dynamic_cast<ICommonItemView&>(*button);
        view.SetCommonItemData(item);
        // A single item is shown without a number.
        view.SetStyleType(item->Amount < 2 ? ItemStyleType::NoNum : ItemStyleType::Normal);
        view.SetCommonItemTipsType(isTaken ? CommonItemTipsType::None : CommonItemTipsType::Default);
        dynamic_cast<ICommonItemStateView&>(*button).SetStateType(isTaken ? ItemStateType::Received
                                                                          : ItemStateType::Normal);
    }
}

void UITaskChallengeWindow::SetTaskItem(lobby::UI_TaskChallenge_Item_Transition& item, const ChallengeTaskItem& model) {
    lobby::UI_TaskChallenge_Item& view = *item.m_TaskItem;
    view.m_Index->SetText(fmt::format("{}.{}", model.Row->part, model.Row->order));
    view.m_title->SetText(Loc<l_tasks_raw>(model.Row->desc));
    view.m_icon->SetUrl(GlobalDefine::UI_TASK_CHALLENGE_ICON + std::to_string(model.Row->icon));
    ShowProgress(*view.m_ProgressBar, *view.m_ProgressNum, model.Progress, model.TotalProgress);
    // The status is cast straight to a page, so the pages of this controller must keep the values
    // of TaskStatusType.
    view.m_c1->SetSelectedPage(lobby::UI_TaskChallenge_Item::Page_c1(model.Status));
    // The model is captured by value because UpdateTaskList clears mItems. Both buttons open the
    // same window, and this one also lets it claim.
    view.m_Btn_Get->onClick.Add(this, [this, model] { OpenDetails(model, true); });
    view.m_Btn_Check->onClick.Add(this, [this, model] { OpenDetails(model, false); });
}

void UITaskChallengeWindow::OpenDetails(const ChallengeTaskItem& model, bool canClaim) {
    UIWindowManager::Instance().ShowWindow<UITaskChallengeDescWindow>(
        Guard(this, [this, model, canClaim](UITaskChallengeDescWindow* details) {
            details->SetTask(model);
            // The details window sends no request itself. The callback returns the shown item to
            // this window, which claims it and refreshes its own list.
            if (canClaim)
                details->OnTakeReward = Guard(this, [this](const ChallengeTaskItem& shown) { TakeTaskReward(shown); });
        }));
}

// --- Rewards

Task<> UITaskChallengeWindow::TakePartReward() {
    const auto* part = Service<TaskService>().GetChallengeTaskPartInfo(mTaskType);
    if (!part) co_return;
    const CommonItemList rewards = PartRewards();  // read now, because the request starts the next part
    // The part number is read before the wait; afterwards the pointer is not used again, as the
    // service's data may have changed. UpdateTaskList fetches the part info anew.
    if (!co_await AskServer(Service<TaskService>().SendTakeChallengeTaskPartAwardReqMsg(mTaskType, part->part())))
        co_return;
    UIClaimItemsWindow::Show(rewards);
    UpdateTaskList();
}

// Takes a copy of the item, because the details window hides right after starting the claim and
// the list may be rebuilt before the answer.
Task<> UITaskChallengeWindow::TakeTaskReward(ChallengeTaskItem model) {
    if (!co_await AskServer(Service<TaskService>().SendTakeChallengeTaskAwardReqMsg(model.Row->id))) co_return;
    UIClaimItemsWindow::Show(model.RewardList);
    UpdateTaskList();
}

// --- Details of a challenge

void UITaskChallengeDescWindow::Init() {
    UIWindow::Init();
    lobby::UI_TaskDesc& panel = *mMain->m_Desc;
    HideOnClick({mMain->m_Bg, panel.m_Frame->m_Button_Close});
    panel.m_Btn_Cancel->SetVisible(false);
    panel.m_Btn_Get->onClick.Add(this, [this] {
        // The callback runs before Hide, while the window still holds the model it shows.
        OnTakeReward(mTaskItemModel);
        Hide();
    });
    panel.m_Btn_Go->onClick.Add(this, [this] {
        // The target is copied first, so that the guide does not depend on the window's state
        // after Hide.
        const int target = mTaskItemModel.Row->target;
        Hide();
        TaskGuideController::Start(target);
    });
}

void UITaskChallengeDescWindow::SetTask(const ChallengeTaskItem& model) {
    // Keeps its own copy, which the buttons use later, so the window does not depend on the item
    // in the list.
    mTaskItemModel = model;
    lobby::UI_TaskDesc& panel = *mMain->m_Desc;
    const bool isClaimable = model.Status == TaskStatusType::AvaReceive;
    panel.m_Frame->m_title->SetText(Loc(fmt::format("LOC_CHALLENGE_TASK_TYPE_{}", model.Row->type)));
    panel.m_Index->SetText(fmt::format("{}.{}", model.Row->part, model.Row->order));
    panel.m_desc->SetText(Loc<l_tasks_raw>(model.Row->desc_long));
    FillItems(*panel.m_List_Reward, model.RewardList);
    // The name and number describe just the first reward, while the list above holds all of them.
    // The check is needed because front() on an empty list is undefined.
    if (!model.RewardList.empty()) {
        panel.m_RewardName->SetText(model.RewardList.front()->LocalizationName());
        panel.m_RewardNum->SetText(Format("x{0:N0}", model.RewardList.front()->Amount));
    }
    // The flag serves as a page index: 1 for a claimable task, 0 for the other states.
    panel.m_c1->SetSelectedIndex(isClaimable);
    panel.m_Btn_Get->SetEnabled(isClaimable);
}

WINDOW(UITaskChallengeWindow, .fullScreen = true)
WINDOW(UITaskChallengeDescWindow, .layer = UILayerOrder::POP, .blurred = true)
