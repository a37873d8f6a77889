/*
 * Offers a single bundle in a popup, and closes it after the purchase or when the activity ends.
 * SetData stores the config, looks up the activity and fills the window, while OnShow starts the
 * timer and listens for payments. Buy merely places the order; the goods are shown by
 * OnRechargeSuccess once a matching notice arrives. Both steps identify the bundle by its activity
 * id.
 */
#include "ui/shop/bundles/first_pay_bundle_window.h"

#include "config/localized_units.h"
#include "items/recharge_bundle.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_FirstPayBundle_Main.h"
#include "ui/shop/bundles/bundle_view.h"

void UIFirstPayBundleWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Button_Close});
    mMain->m_Button_Buy->onClick.Add(this, [this] { Buy(); });
    mMain->m_Button_DiscountBuy->onClick.Add(this, [this] { Buy(); });
}

void UIFirstPayBundleWindow::OnShow() {
    UIWindow::OnShow();
    Listen(Service<RechargeService>().OnRechargeSuccessNtfMsgRsp, &UIFirstPayBundleWindow::OnRechargeSuccess);
    Every(1000, &UIFirstPayBundleWindow::OnTimerUpdate);
}

void UIFirstPayBundleWindow::SetData(std::any data) {
    mActivityConfig = std::any_cast<ActivityService::BundleConfig>(data);
    mActivityInfo = Service<ActivityService>().GetActivityInfo(static_cast<int>(mActivityConfig->activity_id()));
    const RechargeBundle bundle(*mActivityConfig);
    mMain->m_BgLoader->SetUrl(mActivityConfig->bg());
    mMain->m_title->SetText(FindPublishedText(mActivityConfig->title()));
    mMain->m_Desc1->SetText(FindPublishedText(mActivityConfig->desc1()));
    mMain->m_Desc2->SetText(FindPublishedText(mActivityConfig->desc2()));
    FillItems(*mMain->m_list, bundle.Rewards, ItemStyleType::FirstPay);
    // A multiple of 100 or less means no discount: 150 selects the discount page, 100 the plain
    // one. Both pages have a buy button, and both lead to Buy.
    const bool isDiscounted = mActivityConfig->original_price_multiple() > 100;
    mMain->m_Price->SetSelectedPage(isDiscounted ? Layout::Page_Price::discount : Layout::Page_Price::plain);
    if (isDiscounted) BundleView::ShowDiscount(*mMain->m_Button_DiscountBuy, *mActivityConfig);
    mMain->m_Button_Buy->SetText(BundleView::PriceText(static_cast<int>(mActivityConfig->iap_id())));
    // Updates the time at once instead of waiting for the first tick, and hides the window
    // straight away if the activity is no longer valid.
    OnTimerUpdate();
}

void UIFirstPayBundleWindow::OnTimerUpdate() {
    if (!mActivityInfo) return;
    if (!mActivityInfo->IsValid()) return Hide();
    mMain->m_CountDown->SetText(HotfixUtils::TimeToLocString(mActivityInfo->CloseLeftTime()));
}

Task<> UIFirstPayBundleWindow::Buy() {
    // The player may have to confirm first, so the coroutine can pause here. A negative answer
    // ends it before an order is sent.
    if (!co_await PlayerRisksDeliveries(RechargeBundle(*mActivityConfig).Rewards,
                                        !mActivityConfig->goods_in_temp_bag().empty()))
        co_return;
    Service<RechargeService>().SendRechargeOrderReqMsg(protocol::ReBundle,
                                                       static_cast<int>(mActivityConfig->activity_id()));
}

void UIFirstPayBundleWindow::OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice) {
    // The notice covers recharges of other kinds and other bundles too, so both the entrance and
    // the id must match. The config is tested first because a notice can be handled before SetData
    // has provided one.
    if (!mActivityConfig || notice.recharge().entrance() != protocol::ReBundle ||
        notice.bundle_item().bundle_item_id() != mActivityConfig->activity_id())
        return;
    // Some goods of this bundle go to the temporary bag, which calls for an additional tip besides
    // the reward window.
    if (!mActivityConfig->goods_in_temp_bag().empty()) Service<RechargeService>().TryShowNoviceBuySuccessTips();
    UIClaimItemsWindow::Show(RechargeBundle(*mActivityConfig).Rewards);
    Hide();
}

WINDOW(UIFirstPayBundleWindow, .layer = UILayerOrder::POP, .blurred = true)
