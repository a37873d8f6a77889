/*
 * Sells one, ten or all remaining levels of a pass, each as an order with its own recharge
 * entrance. SetActivity supplies the model that the buy buttons and prices depend on, and the
 * caller sets the rewards of each offer separately. A purchase ends in OnRechargeSuccess, which
 * tells the opener and closes the window.
 */
#include "ui/battle_pass/pass_level_purchase_window.h"

#include "config/loc.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/battle_pass/battle_pass_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/battle_pass/pass_items.h"
#include "ui/battle_pass/pass_orders.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BattlePass_BuyLevel_Main.h"

void UIBattlePassBuyLevelWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
    const auto bind = [this](lobby::UI_BattlePass_LevelOffer& offer, protocol::RechargeEntrance entrance) {
        // Captures `entrance` by value, because the parameter of `bind` is gone by the time the
        // player clicks.
        offer.m_Button_Buy->onClick.Add(this, [this, entrance] {
            // Without a model there is no activity to order for, so the click does nothing.
            if (mBattlePassModel) OrderForPass(mBattlePassModel->activityId, entrance);
        });
    };
    bind(*mMain->m_One, protocol::ReBattlepassLvOne);
    bind(*mMain->m_Ten, protocol::ReBattlepassLvTen);
    bind(*mMain->m_Max, protocol::ReBattlepassLvMax);
}

void UIBattlePassBuyLevelWindow::OnShow() {
    UIWindow::OnShow();
    Listen(Service<RechargeService>().OnRechargeSuccessNtfMsgRsp, &UIBattlePassBuyLevelWindow::OnRechargeSuccess);
}

void UIBattlePassBuyLevelWindow::SetActivity(int activityId, int levelsLeft) {
    mBattlePassModel = Service<BattlePassService>().GetBattlePassModel(activityId);
    // Without a config there are no product ids to look up, so the price texts and the title stay
    // as they were.
    if (!mBattlePassModel || !mBattlePassModel->config) return;
    mMain->m_One->m_Button_Buy->SetText(PassPriceText(mBattlePassModel->config->one_lv_pay_iap_id()));
    mMain->m_Ten->m_Button_Buy->SetText(PassPriceText(mBattlePassModel->config->ten_lv_pay_iap_id()));
    mMain->m_Max->m_Button_Buy->SetText(PassPriceText(mBattlePassModel->config->max_lv_pay_iap_id()));
    // Only this title depends on the number of levels: with 38 left, 38 goes into the localized
    // text.
    mMain->m_Max->m_title->SetText(Loc("LOC_BATTLEPASS_GET_LEVEL_ALL", levelsLeft));
}

void UIBattlePassBuyLevelWindow::SetOneLevelRewards(const RewardSums& rewards) {
    FillPassItems(*mMain->m_One->m_Rewards, ItemsOf(rewards), *this);
}

void UIBattlePassBuyLevelWindow::SetTenLevelRewards(const RewardSums& rewards) {
    FillPassItems(*mMain->m_Ten->m_Rewards, ItemsOf(rewards), *this);
}

void UIBattlePassBuyLevelWindow::SetAllLevelRewards(const RewardSums& rewards) {
    FillPassItems(*mMain->m_Max->m_Rewards, ItemsOf(rewards), *this);
}

// Only closes the window, because another listener has already updated the pass.
void UIBattlePassBuyLevelWindow::OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice) {
    const protocol::RechargeEntrance entrance = notice.recharge().entrance();
    // The recharge service reports other purchases too, so only the three entrances bound in Init
    // count as a purchase of levels.
    if (entrance != protocol::ReBattlepassLvOne && entrance != protocol::ReBattlepassLvTen &&
        entrance != protocol::ReBattlepassLvMax)
        return;
    // Raised before Hide, so the pass window beneath has redrawn its levels by the time this one
    // closes.
    OnPurchaseLevelSuccess.Raise();
    Hide();
}

WINDOW(UIBattlePassBuyLevelWindow, .blurred = true)
