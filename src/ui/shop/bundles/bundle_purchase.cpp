/*
 * Carries a bundle from the player's click to the rewards and on to the next page. A paid offer
 * passes the checks of MayBuy, which may stop to ask the player, before an order is sent, whereas
 * a free one is requested directly. Both come back through OnBought, which shows the goods,
 * refreshes the view and leaves a bundle that has reached its limit. The last methods move between
 * the pop-up and the shop, and depend on which of the two hosts the view.
 */
#include "config/item_raw.h"
#include "config/loc.h"
#include "items/common_item_data.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/check_in/daily_progression_bundle_window.h"
#include "ui/common/player_agrees.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/shop/bundles/bundle_advertise_window.h"
#include "ui/shop/bundles/bundle_view.h"
#include "ui/shop/shopping_center_window.h"

namespace {

protocol::RechargeShopType TabOf(const protocol::RechargeBundleShopActivityConfig& config) {
    return static_cast<protocol::RechargeShopType>(config.shop_type());
}

}  // namespace

// Takes the offer by value, because the coroutine may wait on message boxes while the view moves
// to another offer.
Task<> BundleView::Buy(BundleOffer offer) {
    if (co_await MayBuy(offer)) Service<RechargeService>().SendRechargeOrderReqMsg(protocol::ReBundle, offer.id);
}

bool BundleView::TellIfOver() const {
    if (IsExpired()) Toast::ShowLocId("LOC_EVENT_FINISHED_TIPS");
    return IsExpired();
}

Task<bool> BundleView::MayBuy(BundleOffer offer) {
    // A limit of 0 means no limit. With a limit of 2, a third purchase is refused here without a
    // message.
    if (TellIfOver() || (offer.limitTimes != 0 && TimesBought(offer.id) >= offer.limitTimes)) co_return false;
    if (mConfig->if_specialpack() == kShipRoadPack && !co_await MayPassRoadLimit(offer.goods)) co_return false;
    if (!co_await PlayerRisksDeliveries(offer.goods, offer.hasDeliveries)) co_return false;
    co_return !TellIfOver();  // the bundle may have expired while the message boxes were open
}

// Asks before buying more points than the event "ship road" still needs, because the excess would be lost.
Task<bool> BundleView::MayPassRoadLimit(CommonItemList goods) {
    const ActivityInfo* road = Service<ActivityService>().GetCurShipRoadActivityInfo();
    const auto config = road ? ActivityService::GetShipRoadActivityInfoConfig(road->Id()) : nullptr;
    // With no such event running, there is no maximum to exceed and nothing to ask.
    if (!config) co_return true;
    int64_t points = road->Body().ship_road_detail().total_points();
    const item_raw* pointItem = item_raw::GetData(static_cast<int>(config->need_point_id()));
    const std::string name = pointItem ? pointItem->LocalizationName() : "";
    CommonMessageBoxData box;
    // The maximum is already reached, so every further point would be lost. The player gets a
    // message without a choice and the purchase stops.
    if (points >= config->max_points()) {
        box.Set(Loc("LOC_TIPS_TITLE"), Loc("LOC_SHIP_ROAD_POINT_MAX_TIPS", name)).Show();
        co_return false;
    }
    // Adds the points from all matching goods to those already held. With a maximum of 1000 and
    // 900 held, goods worth 50 points pass silently, but goods worth 150 would make 1050 and bring
    // up the question.
    for (const auto& item : goods)
        if (item->CfgId() == static_cast<int>(config->need_point_id())) points += item->Amount;
    if (points < config->max_points()) co_return true;
    box.Set(Loc("LOC_TIPS_TITLE"), Loc("LOC_SHIP_ROAD_POINT_OVER_TIPS", name),
            CommonMessageBoxType::ConfirmOkAndCancel);
    co_return co_await PlayerAgrees(box);
}

void BundleView::Claim() {
    // Sends a request instead of a payment order. The answer arrives in the listener set up by
    // OnShow, which calls OnBought.
    if (!IsExpired() && !LeadsToShop()) Service<RechargeService>().SendBuyRechargeBundleItemReqMsg(CurrentOffer().id);
}

// --- After the purchase

void BundleView::OnBought(const protocol::RechargeBundleItemInfo& record) {
    // Read before Refresh, so that the rewards and the limit below belong to the offer just
    // bought. Records of other offers are ignored.
    const BundleOffer offer = CurrentOffer();
    if (static_cast<int>(record.bundle_item_id()) != offer.id) return;
    ShowRewards(offer.goods, offer.hasDeliveries);
    Refresh();
    if (offer.limitTimes != 0 && static_cast<int>(record.bought_times()) >= offer.limitTimes) ReturnToShop();
}

void BundleView::ShowRewards(const CommonItemList& rewards, bool hasDeliveries) const {
    if (hasDeliveries) Service<RechargeService>().TryShowNoviceBuySuccessTips();
    UIClaimItemsWindow::Show(rewards);
}

// --- Other pages

void BundleView::ShowDays() {
    // The callback holds its own copy of the config handle, so it does not depend on this view
    // when the window runs it.
    UIWindowManager::Instance().ShowWindow<UIDailyProgressionBundlePanelWindow>(
        Unguarded([config = mConfig](UIDailyProgressionBundlePanelWindow* days) { days->SetData(*config); }));
}

void BundleView::ReturnToShop(int activityId) const {
    auto* shop = UIWindowManager::Instance().GetWindow<UIShoppingCenterWindow>();
    // Does nothing in a pop-up or when the shop is not open.
    if (shop && !mIsBundlePop) shop->ShowTab(TabOf(*mConfig), activityId);
}

void BundleView::OpenInShop() const {
    UIShoppingCenterWindow::Open(TabOf(*mConfig), static_cast<int>(mConfig->activity_id()));
}

void BundleView::GoToShop() {
    if (!mIsBundlePop) return;
    // Closes the advert and stops the queue before the shop opens. If the advert is already gone,
    // the shop opens all the same.
    if (auto* advert = UIWindowManager::Instance().GetWindow<UIBundleAdvertiseMainWindow>())
        advert->RechargeBundleShopSubViewGoButtonClick();
    OpenInShop();
}
