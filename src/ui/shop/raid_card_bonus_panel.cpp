/*
 * Shows in a tooltip how long the raid card still runs, with a button that leads to the card's
 * page in the shop. RefreshCountDown draws the remaining time and then schedules itself again,
 * second by second, until the card has ended.
 */
#include "ui/shop/raid_card_bonus_panel.h"

#include "framework/time_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/short_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_RaidCardBonusPanel_Main_Transition.h"
#include "ui/shop/shopping_center_window.h"

void UIRaidCardBonusPanelMainWindow::Init() {
    UIPlacedTipWindow::Init();
    SetPanel(mMain->m_DoubleExpPanel_Main);
    mMain->m_DoubleExpPanel_Main->m_Button_Shop->onClick.Add(this, [this] {
        Hide();
        UIShoppingCenterWindow::Open(protocol::RstRaidCard);
    });
}

void UIRaidCardBonusPanelMainWindow::OnShow() {
    UIPlacedTipWindow::OnShow();
    RefreshCountDown();
}

void UIRaidCardBonusPanelMainWindow::RefreshCountDown() {
    constexpr int kOneDay = 86'400;
    const int64_t left =
        Service<RechargeService>().RaidCardExpireTime() - TimeManager::Instance().ServerSecondUtcTimestamp();
    auto& panel = *mMain->m_DoubleExpPanel_Main;
    // With 90,000 seconds left only m_isActive is set, with 3,600 both are, and with 0 only
    // m_WillEnding is.
    panel.m_WillEnding->SetSelectedIndex(left < kOneDay);
    panel.m_isActive->SetSelectedIndex(left >= 1);
    panel.m_Button_RaidCardBonus->m_isActive->SetSelectedIndex(left >= 1);
    // No further call is scheduled from here, so the countdown stops until OnShow starts it again.
    if (left < 1) return;
    panel.m_CountDown->SetText(DurationText(left));
    After(1000, &UIRaidCardBonusPanelMainWindow::RefreshCountDown);
}

WINDOW(UIRaidCardBonusPanelMainWindow, .layer = UILayerOrder::POP)
