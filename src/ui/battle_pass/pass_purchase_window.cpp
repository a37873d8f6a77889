/*
 * Presents a normal and an advanced offer for one pass and turns a click on either into an order.
 * SetActivity has to run first: it fetches the model from which SetAdvanceRewards takes the points
 * item and without which Buy does nothing. The order's result doesn't come back to Buy but arrives
 * through the recharge service's success message, which raises the events and closes the window.
 */
#include "ui/battle_pass/pass_purchase_window.h"

#include "config/loc.h"
#include "items/common_item_data.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/activities/activity_service.h"
#include "services/battle_pass/battle_pass_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/battle_pass/pass_items.h"
#include "ui/battle_pass/pass_orders.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BattlePass_Purchase_Main.h"

void UIBattlePassPurchaseWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
    mMain->m_Normal->m_Button_Buy->onClick.Add(this, [this] { Buy(protocol::ReBattlepassNormal); });
    mMain->m_Advanced->m_Button_Buy->onClick.Add(this, [this] { Buy(protocol::ReBattlepassHigh); });
}

void UIBattlePassPurchaseWindow::OnShow() {
    UIWindow::OnShow();
    Listen(Service<RechargeService>().OnRechargeSuccessNtfMsgRsp, &UIBattlePassPurchaseWindow::OnRechargeSuccess);
}

void UIBattlePassPurchaseWindow::SetActivity(int activityId, int levelsLeft) {
    mBattlePassModel = Service<BattlePassService>().GetBattlePassModel(activityId);
    // Without a model or its config the labels keep their previous texts and no watch is started.
    if (!mBattlePassModel || !mBattlePassModel->config) return;
    mMain->m_Normal->m_Button_Buy->SetText(PassPriceText(mBattlePassModel->config->normal_pay_iap_id()));
    mMain->m_Advanced->m_Button_Buy->SetText(PassPriceText(mBattlePassModel->config->high_pay_iap_id()));
    mMain->m_Advanced->m_Levels->SetText(fmt::format("+{}", levelsLeft));
    mMain->m_Advanced->m_Desc->SetText(Loc("LOC_ADVANCED_BATTLEPASS_DESC", levelsLeft));
    // Looks the activity up by id on each call instead of holding a pointer to it. An activity
    // that can't be found counts as not closed.
    const auto isClosed = [activityId] {
        const ActivityInfo* season = Service<ActivityService>().GetActivityInfo(activityId);
        return season && season->IsCloseNotEnd();
    };
    Watch(isClosed, &UIWindow::Hide);
}

void UIBattlePassPurchaseWindow::SetAdvanceRewards(const RewardSums& extraRewardDict, const RewardSums& rewardDict,
                                                   const RewardSums&) {
    CommonItemList extra = ItemsOf(extraRewardDict);
    // The points item goes to the front of the list, with the score that the last level needs as
    // its amount. Levels that need 100, 200 and 300 points give 300, not the sum of 600.
    if (mBattlePassModel && !mBattlePassModel->Levels().empty())
        if (auto points = CommonItemData::CreateCommonItemData(
                static_cast<int>(mBattlePassModel->config->relate_item_id()),
                static_cast<int>(mBattlePassModel->Levels().rbegin()->need_score_num())))
            extra.insert(extra.begin(), std::move(points));
    FillPassItems(*mMain->m_Advanced->m_Extra, extra, *this);
    FillPassItems(*mMain->m_Advanced->m_Rewards, ItemsOf(rewardDict), *this);
}

void UIBattlePassPurchaseWindow::SetNormalRewards(const RewardSums& rewardDict, const RewardSums&) {
    // An empty reward list means that there is nothing to show for the normal pass, so the page
    // with the advanced offer alone is selected.
    mMain->m_c1->SetSelectedPage(rewardDict.empty() ? Layout::Page_c1::advanced : Layout::Page_c1::both);
    FillPassItems(*mMain->m_Normal->m_Rewards, ItemsOf(rewardDict), *this);
}

void UIBattlePassPurchaseWindow::Buy(protocol::RechargeEntrance entrance) {
    if (!mBattlePassModel) return;
    // The normal pass is blocked by hasPaid, the advanced one only by the pay type AbpptHigh. A
    // player with hasPaid set and a different pay type can therefore still order the advanced
    // pass.
    const bool isOwned = entrance == protocol::ReBattlepassNormal ? mBattlePassModel->hasPaid
                                                                  : mBattlePassModel->payType == protocol::AbpptHigh;
    if (isOwned) return;
    // The check concerns the version that was not clicked: a click on normal while a payment for
    // the advanced pass is deferred shows the toast and sends no order.
    const auto other =
        entrance == protocol::ReBattlepassNormal ? protocol::ReBattlepassHigh : protocol::ReBattlepassNormal;
    if (Service<RechargeService>().IsPaymentDeferred(other, mBattlePassModel->activityId))
        return Toast().SetLocId("LOC_PAYMENT_IN_THE_WAY", ToastMessageBoxType::Default, 3).Show();
    OrderForPass(mBattlePassModel->activityId, entrance);
}

// Only closes the window, because the pass has already been updated.
void UIBattlePassPurchaseWindow::OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice) {
    const protocol::RechargeEntrance entrance = notice.recharge().entrance();
    // Recharges made through other entrances also reach this listener and must leave the window
    // open.
    if (entrance != protocol::ReBattlepassNormal && entrance != protocol::ReBattlepassHigh) return;
    if (entrance == protocol::ReBattlepassHigh) OnAdvancedBattlePassPurchased.Raise();
    OnPurchaseBattlePassSuccess.Raise();
    Hide();
}

WINDOW(UIBattlePassPurchaseWindow, .blurred = true)
