/*
 * Lists the rewards of level_reward_raw, lets the player claim those that are due, and drives the
 * red dot that announces them. Every state comes from LevelRewardService and the player's level,
 * and nothing is stored in the window. After a successful claim the whole list is filled again
 * from there.
 */
#include "ui/lobby/level_reward_window.h"

#include <algorithm>

#include "config/level_reward_raw.h"
#include "config/loc.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "services/lobby/level_reward_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_LevelReward_Item.h"
#include "ui/lobby/UI_LevelReward_Main_Transition.h"

void UILevelRewardWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_LevelReward_Main->m_Bg->m_Button_Close});
}

void UILevelRewardWindow::OnShow() {
    UIWindow::OnShow();
    Refresh();
    const auto& rewards = level_reward_raw::GetDataList();
    // Scrolls to the first reward not yet claimed, whether or not it is due. The position in the
    // table is also the position in the list, because Refresh has just filled the list from the
    // same table. If everything is claimed, the list is not scrolled.
    const auto next = std::ranges::find_if(
        rewards, [](const auto* reward) { return !Service<LevelRewardService>().IsClaimedLv(reward->level); });
    if (next != rewards.end())
        mMain->m_LevelReward_Main->m_list->ScrollToItem(static_cast<int>(next - rewards.begin()));
}

void UILevelRewardWindow::Refresh() {
    mMain->m_LevelReward_Main->m_list->Fill<lobby::UI_LevelReward_Item>(level_reward_raw::GetDataList(),
                                                                        Guard(this, &UILevelRewardWindow::SetRow));
}

void UILevelRewardWindow::SetRow(lobby::UI_LevelReward_Item& row, const level_reward_raw* reward) {
    const auto item = CommonItemData::CreateCommonItemData(reward->reward, reward->num);
    // An item that can't be created leaves the name and icon empty, while the level and the claim
    // state are still shown.
    row.m_ItemNameNum->SetText(
        item ? Loc("LOC_LEVEL_REWARD_INFO", item->LocalizationName(), Utils::ToThousand(item->Amount)) : "");
    row.m_Icon->SetUrl(item ? item->IconPath() : "");
    row.m_Lv->SetText(Loc("LOC_LEVEL_REWARD_LEVEL", reward->level));

    using State = lobby::UI_LevelReward_Item::Page_c1;
    const int64_t level = Service<UserService>().Data().UserInfo.role().lv();
    const bool isClaimed = Service<LevelRewardService>().IsClaimedLv(reward->level);
    // Claimed is checked first, then the level. For a player at level 10, a claimed reward for
    // level 5 is claimed, an unclaimed one for level 10 is due, and one for level 11 is too_low.
    row.m_c1->SetSelectedPage(isClaimed ? State::claimed : level >= reward->level ? State::due : State::too_low);
    row.m_c2->SetSelectedIndex(!isClaimed);
    row.m_Button_Claim->onClick.Add(this, [this, reward] { OnClaimButtonClick(reward); });
}

Task<> UILevelRewardWindow::OnClaimButtonClick(const level_reward_raw* reward) {
    // Without a successful answer neither the list changes nor a reward is shown.
    if (!co_await AskServer(Service<LevelRewardService>().SendTakeLvRewardReqMsg(reward->level))) co_return;
    Refresh();
    UIClaimItemsWindow::Show(CommonItemData::CreateCommonItemData(reward->reward, reward->num));
}

WINDOW(UILevelRewardWindow, .layer = UILayerOrder::POP, .blurred = true)

bool LevelRewardRedPointController::GetVisible() { return Service<LevelRewardService>().IsHasReward(); }

void LevelRewardRedPointController::OnRegister() {
    Service<LevelRewardService>().OnCheckReward.Add(this, &LevelRewardRedPointController::Refresh);
}

void LevelRewardRedPointController::OnRemove() {
    RedPointBaseController::OnRemove();
    Service<LevelRewardService>().OnCheckReward.Remove(this);
}
