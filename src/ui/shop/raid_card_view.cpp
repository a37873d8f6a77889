/*
 * Sells the monthly and the half-year raid card, and shows how long the player's card still runs.
 * OnShow looks up both cards in the published recharge data, writes their prices and starts the
 * countdown. The buy buttons are bound once in Init and read the same two members when clicked.
 * The expiry time and the number of monthly purchases are read from RechargeService each time, so
 * the page keeps no copy that could become outdated.
 */
#include "ui/shop/raid_card_view.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/payments/platform_store_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/lobby/UI_RaidCard_Main.h"

namespace {

constexpr uint32_t kRaidCard = 6;                      // value of the field recharge_type
constexpr uint32_t kForAMonth = 1, kForHalfAYear = 2;  // values of the field recharge_sub_type

// Returns a copy of the first matching row, so the page does not depend on the list after the
// call. The result is empty if no such card is published.
std::optional<protocol::RechargeInfoRaw> FindCard(uint32_t subType) {
    for (const auto* row : BackstageDataManager::Instance().GetData<RechargeBackstageData>().RechargeInfoDataList())
        if (row->recharge_type() == kRaidCard && row->recharge_sub_type() == subType) return *row;
    return std::nullopt;
}

std::string PriceOf(const protocol::RechargeInfoRaw& card) {
    return PlatformStoreManager::Instance().Store().GetLocalizedPriceString(static_cast<int>(card.id()));
}

}  // namespace

void UIRaidCardView::Init() {
    UIShoppingCenterViewBase::Init();
    // The parameter card is a pointer to a member, so a click reads the value that the member has
    // then. This is needed because the buttons are bound here, before OnShow finds the cards. If
    // the member is empty, a click sends nothing.
    const auto order = [this](protocol::RechargeEntrance entrance, auto card) {
        return [this, entrance, card] {
            if (const auto& paid = this->*card)
                Service<RechargeService>().SendRechargeOrderReqMsg(entrance, static_cast<int>(paid->id()));
        };
    };
    const auto month = order(protocol::ReMonthCard, &UIRaidCardView::mMonthCardRechargeShop);
    mMain->m_MonthlyCard->m_Button_Buy->onClick.Add(this, month);
    mMain->m_MonthlyCard->m_Button_MonthlyFisrtBuy->onClick.Add(this, month);
    mMain->m_HalfYearCard->m_Button_Buy->onClick.Add(
        this, order(protocol::ReHalfYearCard, &UIRaidCardView::mHalfYearRechargeShop));
}

void UIRaidCardView::OnShow() {
    UIShoppingCenterViewBase::OnShow();
    mMonthCardRechargeShop = FindCard(kForAMonth);
    mHalfYearRechargeShop = FindCard(kForHalfAYear);
    if (mMonthCardRechargeShop) mMain->m_MonthlyCard->m_Button_Buy->SetText(PriceOf(*mMonthCardRechargeShop));
    if (mHalfYearRechargeShop) mMain->m_HalfYearCard->m_Button_Buy->SetText(PriceOf(*mHalfYearRechargeShop));
    UpdateMonthCardItem();
    UpdateTimer();
    Listen(Service<RechargeService>().OnRechargeSuccessNtfMsgRsp, &UIRaidCardView::OnRechargeSuccess);
    Every(1000, &UIRaidCardView::UpdateTimer);
}

// The first monthly card includes some extra days.
void UIRaidCardView::UpdateMonthCardItem() {
    const RechargeService& recharge = Service<RechargeService>();
    const bool isFirst = recharge.RechargeMonthCardTimes() < 1;
    mMain->m_MonthlyCard->m_c1->SetSelectedIndex(isFirst);
    // The test is against 0 and not against the current time, so the button also shows for an
    // expiry time in the past.
    mMain->m_MonthlyCard->m_Button_Buy->SetVisible(recharge.RaidCardExpireTime() > 0);
    // The bonus is configured in seconds but shown in days: 259,200 seconds give 3.
    if (mMonthCardRechargeShop && isFirst)
        mMain->m_MonthlyCard->m_Button_MonthlyFisrtBuy->SetText(Loc("LOC_RAID_CARD_MONTHLY_TRY",
                                                                    SystemConfig::RaidCardBonusSeconds / kSecondsOfDay,
                                                                    PriceOf(*mMonthCardRechargeShop)));
}

void UIRaidCardView::UpdateTimer() {
    const int64_t left = Service<RechargeService>().RaidCardExpireTime() - ServerNow();
    mMain->m_CountDown->SetText(HotfixUtils::TimeToLocString(left));
    // With two days left only m_c1 is set, with two hours both are, and after the expiry only m_c2
    // is.
    mMain->m_c1->SetSelectedIndex(left > 0);
    mMain->m_c2->SetSelectedIndex(left < kSecondsOfDay);
}

void UIRaidCardView::OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice) {
    if (notice.recharge().entrance() != protocol::ReMonthCard) return;
    UpdateMonthCardItem();
    // Switches the page at once, where UpdateTimer would do so only at its next tick.
    mMain->m_c1->SetSelectedIndex(1);
}

GATHERED(ShoppingCenterTabs& tabs) {
    tabs.Add<UIRaidCardView>(protocol::RstRaidCard, protocol::SysRechargeShopRaidCard);
}
