/*
 * Shows one tab of rewards at a time and claims the one that is due. ShowToday picks the tab of
 * today's reward; SetTable builds its rows from the config and the service's view of today, and
 * remembers the due reward in mAvaClaimReward. Claim sends the request and, on success, fills the
 * table again. Hide and Claim call each other: with a reward due, Hide starts a claim and the
 * claim calls Hide again, which closes the window once mAvaClaimReward is null.
 */
#include "ui/check_in/check_in_reward_window.h"

#include <algorithm>

#include "config/checkin_reward_raw.h"
#include "config/checkin_reward_tab_raw.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"
#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "services/check_in/check_in_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/item_in_loader.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_CheckInReward_Item.h"
#include "ui/lobby/UI_CheckInReward_Main.h"
#include "ui/lobby/UI_CheckInReward_Tab.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

constexpr int kRowsOfBlock = 30;

// The order starts at 1, so orders 1 to 30 are block 0 and 31 to 60 are block 1.
int BlockOf(const checkin_reward_raw& row) { return (row.order - 1) / kRowsOfBlock; }

ItemStateType StateOf(const checkin_reward_raw& row, const CheckInService::Today& today) {
    // today.reward must not be null here; RewardsOfTab returns before it calls this if it is.
    if (&row == today.reward) return today.isHasAvaReceiveReward ? ItemStateType::Hint : ItemStateType::Received;
    // The pair compares tabs first. If today is order 5 of tab 2, order 30 of tab 1 is past and
    // order 6 of tab 2 is not.
    const bool isPast = std::pair(row.tab, row.order) < std::pair(today.reward->tab, today.reward->order);
    return isPast ? ItemStateType::Received : ItemStateType::Normal;
}

ItemStyleType StyleOf(const CommonItemData& reward) {
    const int type = reward.ItemType();
    // Crew keeps this style whatever the amount, so it is tested before the amount is.
    if (type == protocol::ITEM_TYPE_Crew || type == protocol::ITEM_TYPE_CrewGeneration) return ItemStyleType::NoStar;
    return reward.Amount > 1 || type == protocol::ITEM_TYPE_Ship ? ItemStyleType::CheckInReward : ItemStyleType::NoNum;
}

std::vector<CheckInRewardItem> RewardsOfTab(int tab) {
    std::vector<CheckInRewardItem> items;
    const CheckInService::Today today = Service<CheckInService>().IsHasAvaReceiveReward();
    if (!today.reward) return items;
    // Today's tab shows the block that holds today's reward, and other tabs show their first
    // block: if today is order 35, its tab lists orders 31 to 60.
    const int block = today.reward->tab == tab ? BlockOf(*today.reward) : 0;
    const auto* loop = checkin_reward_raw::GetFirstDataIf([](const auto& row) { return row.is_loop; });
    // Once today's reward has reached the repeating rows of this tab, the tab shows those alone;
    // until then it leaves them out. With a loop from id 25, today at 27 hides the ids below 25,
    // and today at 20 hides 25 and above.
    const bool isLooping = loop && loop->tab == tab && today.reward->id >= loop->id;
    for (const checkin_reward_raw* row : checkin_reward_raw::GetDataList())
        if (row->tab == tab && BlockOf(*row) == block && (loop && row->id >= loop->id) == isLooping)
            items.push_back(
                {row, CommonItemData::CreateCommonItemData(row->item_id, row->item_num), StateOf(*row, today)});
    std::ranges::stable_sort(items, {}, [](const CheckInRewardItem& item) { return item.RewardRaw->order; });
    return items;
}

}  // namespace

void UICheckInRewardWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Frame->m_Button_Close});
}

void UICheckInRewardWindow::MakeTabs() {
    mMain->m_Panel->m_TabList->Fill<lobby::UI_CheckInReward_Tab>(
        checkin_reward_tab_raw::GetDataList(),
        Guard(this, [this](lobby::UI_CheckInReward_Tab& tab, checkin_reward_tab_raw* const& row) {
            tab.SetIcon(GlobalDefine::UI_CHECKIN_REWARD_TAB_ICON_PATH + row->icon);
            tab.SetText(Loc(row->title));
            tab.m_Desc1->SetText(Loc(row->desc_1));
            tab.m_Desc2->SetText(Loc(row->desc_2));
            // Don't mark a tab as done while one of its repeating rewards is due.
            const auto today = Service<CheckInService>().IsHasAvaReceiveReward();
            const bool isDue = today.isHasAvaReceiveReward && today.reward && today.reward->tab == row->id;
            tab.m_c1->SetSelectedIndex(!isDue && Service<CheckInService>().IsTabRewardAllReceived(row->id));
            tab.SetSelected(row->id == mCurrentTab);
            tab.onClick.Add(this, [this, id = row->id] {
                if (id == mCurrentTab) return;
                // SetTable goes first because it changes mCurrentTab, which MakeTabs reads to mark
                // the selected tab.
                SetTable(id);
                MakeTabs();
            });
        }));
}

void UICheckInRewardWindow::OnShow() {
    UIWindow::OnShow();
    ShowToday();
    Watch([] { return Service<CheckInService>().IsHasAvaReceiveReward().reward; }, &UICheckInRewardWindow::ShowToday);
}

void UICheckInRewardWindow::ShowToday() {
    // Without a reward for today, the current tab stays as it is.
    if (const auto* today = Service<CheckInService>().IsHasAvaReceiveReward().reward) mCurrentTab = today->tab;
    MakeTabs();
    SetTable(mCurrentTab);
    const auto& tabs = checkin_reward_tab_raw::GetDataList();
    const auto selected = std::ranges::find(tabs, mCurrentTab, &checkin_reward_tab_raw::id);
    if (selected != tabs.end()) mMain->m_Panel->m_TabList->ScrollToItem(static_cast<int>(selected - tabs.begin()));
}

// --- The calendar

void UICheckInRewardWindow::SetTable(int tab) {
    mCurrentTab = tab;
    const std::vector<CheckInRewardItem> items = RewardsOfTab(tab);
    // Only today's row can be Hint, so at most one item matches.
    const auto due = std::ranges::find(items, ItemStateType::Hint, &CheckInRewardItem::State);
    mAvaClaimReward = due == items.end() ? nullptr : due->RewardItem;
    constexpr int kMostWeeks = 3;
    constexpr float kMargin = 38;
    lobby::UI_CheckInReward_Panel& panel = *mMain->m_Panel;
    panel.m_RewardList->Fill<lobby::UI_CheckInReward_Item>(items, Guard(this, &UICheckInRewardWindow::SetRewardItem));
    panel.m_RewardList->ResizeToFit(kMostWeeks);
    // The list must be resized first, since the panel ends 38 below it: a bottom edge at 600 makes
    // the height 638.
    panel.SetHeight(panel.m_RewardList->Place().Bottom() + kMargin);
}

void UICheckInRewardWindow::SetRewardItem(lobby::UI_CheckInReward_Item& item, const CheckInRewardItem& model) {
    item.m_c1->SetSelectedPageNamedLike(model.State);
    item.m_ShowDay->SetSelectedIndex(model.RewardRaw->day > 0);
    item.m_Day->SetText(Loc("LOC_DAY_NUM", model.RewardRaw->day));
    item.SetText(model.RewardItem ? model.RewardItem->LocalizationName() : "");
    // An unknown item has no type or rarity to show and nothing to claim, so stop before the
    // pointer is read.
    if (!model.RewardItem) return item.m_Item->SetUrl("");

    const int type = model.RewardItem->ItemType();
    item.m_IsShip->SetSelectedIndex(type == protocol::ITEM_TYPE_Ship);
    if (type == protocol::ITEM_TYPE_Ship)
        item.m_Frame->SetUrl(fmt::format("{}ItemIconFrame/Ship_Frame{}_CheckinReward", GlobalDefine::UI_PATH,
                                         model.RewardItem->Rarity()));
    ShowRewardIn(*item.m_Item, model.RewardItem, model.State);
    // ShowRewardIn has to run first, because this works on the content that it loads. The cast is
    // to a reference, so content of another type throws std::bad_cast.
    dynamic_cast<ICommonItemView&>(*item.m_Item->Content()).SetStyleType(StyleOf(*model.RewardItem));
    item.onClick.Add(this, [this, isDue = model.State == ItemStateType::Hint, reward = model.RewardItem] {
        if (isDue) Claim(reward, false);
    });
}

// --- Claiming

Task<> UICheckInRewardWindow::Claim(std::shared_ptr<CommonItemData> reward, bool isClosing) {
    const auto answer = co_await AskServer(Service<CheckInService>().SendTakeCheckInAwardReqMsg());
    if (answer) {
        UIClaimItemsWindow::Show(reward);
        SetTable(mCurrentTab);
    } else {
        // After a failure the reward must be forgotten, or the Hide below would start the same
        // claim again.
        mAvaClaimReward = nullptr;
    }
    if (isClosing) Hide();
}

void UICheckInRewardWindow::Hide() {
    // The window stays open during the claim, and Claim calls Hide again when the answer is in.
    if (mAvaClaimReward) Claim(mAvaClaimReward, true);
    else UIWindow::Hide();
}

GATHERED(ServiceManager&) {
    auto& checkIn = Service<CheckInService>();
    checkIn.OnRewardDue.Add(&checkIn, [] {
        NotificationPopWindowManager::Instance().Add(
            {.OrderType = NotiPopWindowOrderType::DailyCheck,
             .Url = UICheckInRewardWindow::Layout::kUrl,
             .ExtraCondition = Unguarded([] {  // the player may claim the reward while this window is queued
                 return CheckInService::CheckPopUnlock() &&
                        Service<CheckInService>().IsHasAvaReceiveReward().isHasAvaReceiveReward;
             })},
            false);
    });
}

WINDOW(UICheckInRewardWindow, .layer = UILayerOrder::POP, .blurred = true)
