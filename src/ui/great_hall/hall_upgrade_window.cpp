/*
 * Lets the player pay for the next level of an upgrade with one kind of medal or with a mix.
 * SetUpgradeItemData takes a snapshot of the upgrade, the medals owned and the medals tied to the
 * player's ranks, works out the ways to pay, and redraws. The click handlers rely on that
 * snapshot, so it has to be set before the buttons are of use. A click either sends the payment to
 * the server or moves on to the window about missing medals.
 */
#include "ui/great_hall/hall_upgrade_window.h"

#include <algorithm>

#include "config/hall_upgrade_raw.h"
#include "config/loc.h"
#include "config/raid_rank_info_raw.h"
#include "framework/text/number_text.h"
#include "items/common_item_data.h"
#include "protocol/player/great_hall.pb.h"
#include "services/bag/universal_bag_service.h"
#include "services/great_hall/hall_service.h"
#include "services/profile/player_card_info_data.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/great_hall/medal_shortage_window.h"
#include "ui/lobby/UI_GreatHall_Upgrade_Main_Transition.h"
#include "ui/lobby/UI_MixItem.h"

namespace {

std::string MedalIconOf(int medal) {
    const auto item = CommonItemData::CreateCommonItemData(medal, 1);
    return item ? item->SmallIconPath() : "";
}

}  // namespace

void UIGreatHallUpgradeWindow::Init() {
    UIWindow::Init();
    lobby::UI_GreatHall_Upgrade_Main& box = *mMain->m_GreatHall_Upgrade_Main;
    HideOnClick({box.m_n0->m_Button_Close});
    for (const int medal : kMedals) {
        ButtonOf(medal).SetUseCustomButtonClick(true);
        // The medal is captured by value, since the handler runs long after the loop variable is
        // gone.
        ButtonOf(medal).onClick.Add(this, [this, medal] { OnMedalButtonClick(medal); });
    }
    box.m_Button_Mix->onClick.Add(this, &UIGreatHallUpgradeWindow::OnMixButtonClick);
}

// Any id other than bronze or silver ends up at the gold button, so pass only ids from kMedals.
common::UI_Button_ValueAndIcon& UIGreatHallUpgradeWindow::ButtonOf(int medal) const {
    lobby::UI_GreatHall_Upgrade_Main& box = *mMain->m_GreatHall_Upgrade_Main;
    return *(medal == kBronzeMedal   ? box.m_Button_BuyUse_Bronze
             : medal == kSilverMedal ? box.m_Button_BuyUse_Silver
                                     : box.m_Button_BuyUse_Gold);
}

void UIGreatHallUpgradeWindow::SetUpgradeItemData(const HallUpgradeItemData& upgradeItemData) {
    mUpgradeItemData = upgradeItemData;
    // Starts a new purchase, so no price or medal of an earlier upgrade is left. An upgrade at
    // level 3 buys level 4.
    mPurchase = {.level = upgradeItemData.Level + 1};
    // The amounts are read once. Button states and the checks on a click use these numbers until
    // the next call, even if the bag changes meanwhile.
    for (const int medal : kMedals) mPurchase.owned[medal] = Service<UniversalBagService>().Data().GetItemAmount(medal);
    const PlayerCardInfoData* card = OwnCard();
    const auto* rank = card ? raid_rank_info_raw::GetDataByCupScore(card->CardInfo.brief().cup()) : nullptr;
    const auto* topRank = card ? raid_rank_info_raw::GetDataByCupScore(card->CardInfo.brief().top_cup()) : nullptr;
    // The price and both medals are set together or not at all. Without the player's card, a rank
    // row or a next level they keep their defaults, and Ways() works with those.
    if (rank && topRank && upgradeItemData.NextHallUpgradeRaw) {
        mPurchase.price = upgradeItemData.NextHallUpgradeRaw->upgrade_price;
        // The two medals come from separate lookups, by cup() and by top_cup(), so they can
        // differ.
        mPurchase.dropMedal = rank->drop_medal;
        mPurchase.topMedal = topRank->drop_medal;
    }
    // Has to follow the filling of mPurchase, as the buttons are drawn from the result.
    mWays = mPurchase.Ways();
    SetUpgradeInfo();
    SetButtonsState();
}

void UIGreatHallUpgradeWindow::SetUpgradeInfo() {
    lobby::UI_GreatHall_Upgrade_Main& box = *mMain->m_GreatHall_Upgrade_Main;
    const HallUpgradeItemData& line = mUpgradeItemData;
    box.m_ShipColorIcon->SetUrl(line.ShipColorIconUrl);
    box.m_AttrName->SetText(line.AttributeName);
    box.m_CurrentLv->SetText(Loc("LOC_LVL", line.Level));
    box.m_NextLv->SetText(Loc("LOC_LVL", line.Level + 1));
    ShowHallLine(*box.m_CurrentItem, line, line.Level);
    ShowHallLine(*box.m_NextLvItem, line, line.Level + 1);
}

void UIGreatHallUpgradeWindow::SetButtonsState() {
    for (const int medal : kMedals) {
        common::UI_Button_ValueAndIcon& button = ButtonOf(medal);
        // A medal gets its button only if it can pay the price alone in one of the ways found.
        // Hidden buttons are filled too, which keeps the loop the same for each medal.
        button.SetVisible(std::ranges::count(mWays.singleMedals, medal) > 0);
        button.m_title->SetText(std::to_string(PriceIn(medal, mPurchase.price)));
        button.m_icon->SetUrl(MedalIconOf(medal));
        // The negated bool selects page 0 if the player has enough and page 1 if not. A grey
        // button still reacts to clicks, and OnMedalButtonClick then explains the shortage.
        button.m_cost_state->SetSelectedIndex(!mPurchase.IsEnough(medal));
        button.m_IsGray->SetSelectedIndex(!mPurchase.IsEnough(medal));
    }
    mMain->m_GreatHall_Upgrade_Main->m_Button_Mix->SetVisible(mWays.mix.has_value());
    if (mWays.mix) ShowMixButton(*mWays.mix);
}

// Shows the button that pays with several kinds of medals.
void UIGreatHallUpgradeWindow::ShowMixButton(const MedalMix& mix) {
    lobby::UI_Button_Mix& button = *mMain->m_GreatHall_Upgrade_Main->m_Button_Mix;
    button.m_IsGray->SetSelectedIndex(!mix.isEnough);
    // The renderer holds its own copies of the mix and the purchase and uses nothing of the
    // window. That is why it can go without a guard, and why replacing mWays or mPurchase later
    // doesn't affect it.
    button.m_ConsumeList->Fill<lobby::UI_MixItem>(
        mix.kinds, Unguarded([mix, purchase = mPurchase](lobby::UI_MixItem& entry, const int& medal) {
            const bool isDropped = medal == purchase.dropMedal;
            const std::string need = Utils::ToThousand(mix.amounts[medal]);
            entry.m_icon->SetUrl(MedalIconOf(medal));
            entry.m_c1->SetSelectedIndex(isDropped);
            entry.m_cost_state->SetSelectedIndex(isDropped && !mix.isEnough);
            entry.m_NeedNum->SetText(need);
            // Only the dropped medal shows owned against needed, with the owned part capped: 12
            // owned of 5 needed reads "5/" and "5". The other kinds show just the amount to pay.
            entry.m_CurrentNum->SetText(
                isDropped ? Utils::ToThousand(std::min(mix.amounts[medal], purchase.owned[medal])) + "/" : need);
        }));
}

void UIGreatHallUpgradeWindow::OnMedalButtonClick(int medal) {
    if (!mPurchase.IsEnough(medal)) return ShowNotEnough(medal);
    Medals payment;
    payment[medal] = PriceIn(medal, mPurchase.price);
    SendUpgrade(payment);
}

void UIGreatHallUpgradeWindow::OnMixButtonClick() {
    if (!mWays.mix) return;
    // With too few medals, the shortage window names the medal of the player's current rank. Gold
    // stands in when dropMedal holds no medal id, as may happen if the ranks weren't found.
    if (mWays.mix->isEnough) SendUpgrade(mWays.mix->amounts);
    else ShowNotEnough(IsMedal(mPurchase.dropMedal) ? mPurchase.dropMedal : kGoldMedal);
}

// The payment is taken by value so that it lives in the coroutine: OnMedalButtonClick passes a
// local that is gone before the server answers.
Task<> UIGreatHallUpgradeWindow::SendUpgrade(Medals payment) {
    protocol::HallUpgradeInfo::Info info;
    info.set_hall_upgrade_id(mUpgradeItemData.UpgradeId);
    info.set_hall_upgrade_lv(mPurchase.level);
    std::vector<protocol::Items> items;
    for (const int medal : kMedals) {
        // Kinds that aren't part of the payment are left out of the request, so paying 5 gold
        // sends a single entry.
        if (payment[medal] <= 0) continue;
        items.emplace_back().set_cfg_id(medal);
        items.back().set_cnt(payment[medal]);
    }
    // Without a successful answer the window stays open and no success message appears.
    if (!co_await AskServer(Service<HallService>().SendHallUpgradeReqMsg(info, items))) co_return;
    Hide();
    UIToast::ShowLocId("LOC_GREAT_HALL_UPGRADE_SUCCESS_TIPS");
}

void UIGreatHallUpgradeWindow::ShowNotEnough(int medal) {
    UIWindowManager::Instance().ShowWindow<UIGreatHallUpgradeFaildWindow>(
        Guard(this, [this, medal](UIGreatHallUpgradeFaildWindow* shortage) {
            // This window closes only when the other one is handed over. The amount of 1 below is
            // there just to build the item, since the shortage window hides the number.
            Hide();
            shortage->SetConsumeIcon(CommonItemData::CreateCommonItemData(medal, 1), false);
        }));
}

WINDOW(UIGreatHallUpgradeWindow, .layer = UILayerOrder::POP, .blurred = true)
