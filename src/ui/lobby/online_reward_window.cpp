/*
 * Shows one row for each entry of online_reward_raw and lets the player claim those whose playing
 * time has been reached. While the window is shown, a one-second tick updates only the countdown
 * and the panel's page. The rows are filled again on showing, when OnlineRewardService reports
 * changed data, and after a successful claim. SetRow stores each row's state as its selected page,
 * and a tap acts on that page.
 */
#include "ui/lobby/online_reward_window.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/online_reward_raw.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "items/rewards.h"
#include "services/lobby/online_reward_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/item_tips/icon_toast.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_OnlineReward_Item.h"
#include "ui/lobby/UI_OnlineReward_Main_Transition.h"

namespace {

using OnlineRewardState = lobby::UI_OnlineReward_Item::Page_c1;

}  // namespace

void UIOnlineRewardWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_background, mMain->m_OnlineReward_Main->m_Button_Close});
}

void UIOnlineRewardWindow::OnShow() {
    UIWindow::OnShow();
    UpdateCountDown();
    Every(1000, &UIOnlineRewardWindow::UpdateCountDown);
    Listen(Service<OnlineRewardService>().OnOnlineDataChange, &UIOnlineRewardWindow::RefreshUI);
    RefreshUI();
}

void UIOnlineRewardWindow::UpdateCountDown() {
    using Page = lobby::UI_OnlineReward_Main::Page_c1;
    lobby::UI_OnlineReward_Main& panel = *mMain->m_OnlineReward_Main;
    panel.m_CountDown->SetText(HotfixUtils::TimeToLocString(Service<OnlineRewardService>().GetLeftTime()));
    // Compares counts only: with 6 table rows, all are taken once 6 rewards are recorded as got.
    const bool isAllTaken =
        Service<OnlineRewardService>().GotRewards().size() >= online_reward_raw::GetDataList().size();
    // A running timer takes priority. The all_taken and all_due pages are considered only after it
    // has ended.
    panel.m_c1->SetSelectedPage(!Service<OnlineRewardService>().IsTimerEnd() ? Page::counting
                                : isAllTaken                                 ? Page::all_taken
                                                                             : Page::all_due);
}

void UIOnlineRewardWindow::RefreshUI() {
    mMain->m_OnlineReward_Main->m_list->Fill<lobby::UI_OnlineReward_Item>(online_reward_raw::GetDataList(),
                                                                          Guard(this, &UIOnlineRewardWindow::SetRow));
}

// A direct item takes precedence over the temporary bag. Of a bag with several items, only the
// first represents the reward in the row.
std::shared_ptr<CommonItemData> UIOnlineRewardWindow::GetCommonItemData(const online_reward_raw& reward) {
    if (reward.item_id > 0) return CommonItemData::CreateCommonItemData(reward.item_id, reward.item_num);
    CommonItemList items;
    temp_bag::GetRewardList(reward.reward_in_temp_bag, items);
    return items.empty() ? nullptr : items.front();
}

void UIOnlineRewardWindow::SetRow(lobby::UI_OnlineReward_Item& row, const online_reward_raw* reward) {
    const auto item = GetCommonItemData(*reward);
    row.m_icon->SetUrl(item ? item->IconPath() : "");
    row.m_Num->SetText(item ? Utils::ToThousand(item->Amount) : "");
    // Integer division drops the remainder: an online_time of 1800 shows 30, and 100 shows 1.
    row.m_Time->SetText(fmt::format("{}{}", reward->online_time / 60, Loc("LOC_M")));
    // The comparison includes equality, so a reward at 600 becomes due only when OnlineTime
    // reaches 601. Whether it was already claimed is checked only after that.
    row.m_c1->SetSelectedPage(reward->online_time >= Service<OnlineRewardService>().OnlineTime()
                                  ? OnlineRewardState::too_early
                              : Service<OnlineRewardService>().IsGotReward(reward->id) ? OnlineRewardState::claimed
                                                                                       : OnlineRewardState::due);
    // Ignore rapid taps, except to claim rewards.
    row.needsRest = row.m_c1->SelectedPage() != OnlineRewardState::due;
    row.onClick.Add(this, [this, &row, reward] { OnRewardItemClick(row, reward); });
}

Task<> UIOnlineRewardWindow::OnRewardItemClick(lobby::UI_OnlineReward_Item& row, const online_reward_raw* reward) {
    // Fetched before the wait for the server; the shared pointer keeps the item alive until the
    // claim window needs it.
    const auto item = GetCommonItemData(*reward);
    // A row that is too early or already claimed sends no request and only shows the item's name
    // and description.
    if (row.m_c1->SelectedPage() != OnlineRewardState::due) {
        if (item) UIIconToast::Show(*row.m_icon, item->LocalizationName(), item->LocalizationDesc());
    } else if (co_await AskServer(Service<OnlineRewardService>().SendTakeOnlineRewardReq(reward->id))) {
        if (item) UIClaimItemsWindow::Show(item);
        // Fills the rows again so that their pages follow the service's record of claimed rewards.
        RefreshUI();
    }
}

WINDOW(UIOnlineRewardWindow, .layer = UILayerOrder::POP, .blurred = true)
