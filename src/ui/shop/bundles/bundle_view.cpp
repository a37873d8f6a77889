/*
 * Provides what the bundle views share: facts about a bundle, the panel that sells it and the
 * countdown. A host calls SetRechargeBundleShopData, which stores the bundle, refreshes the view
 * and starts watching for changes. The handlers from OnShow pass purchases to OnBought, and
 * payments are also announced through onPaid. A view must call SellThrough before ShowOffer,
 * because that is where the panel is set. The methods that describe the current offer need a
 * config to be present.
 */
#include "ui/shop/bundles/bundle_view.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "config/ui_component_list_raw.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/payments/platform_store_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/lobby/UI_Bundle_Offer.h"

namespace {

using Panel = lobby::UI_Bundle_Offer;

constexpr uint32_t kListPriceIsPrice = 100;  // original_price_multiple of a bundle without a discount

// A multiple of 250 counts as discounted, while 100 and an unset 0 do not.
bool IsDiscounted(const protocol::RechargeBundleShopActivityConfig& config) {
    return config.original_price_multiple() > kListPriceIsPrice;
}

}  // namespace

std::string BundleView::PriceText(int iapId) {
    return PlatformStoreManager::Instance().Store().GetLocalizedPriceString(iapId);
}

void BundleView::ShowDiscount(lobby::UI_Button_BundleDiscount& button,
                              const protocol::RechargeBundleShopActivityConfig& config) {
    const int iapId = static_cast<int>(config.iap_id()), listPrice = static_cast<int>(config.original_price_multiple());
    button.SetText(PriceText(iapId));
    button.m_TotalValue->SetText(
        PlatformStoreManager::Instance().Store().GetDiscountLocalizedPriceString(iapId, listPrice));
    button.m_DiscountTips->SetText(FindPublishedText(config.discount_desc()));
}

// Returns an empty text when there are no points to announce: for a free offer, without a running
// event, when the current points have reached the next goal, or without a price row.
std::string BundleView::PointsText(int iapId) {
    ActivityService& activities = Service<ActivityService>();
    if (iapId == 0 || !activities.IsAccumulatedRechargeActive()) return "";
    const auto points = activities.GetAccumulatedRechargeActivityPoint();
    if (points.current >= points.next) return "";
    const auto* row = BackstageDataManager::Instance().GetData<RechargeBackstageData>().GetRechargeInfoRaw(iapId);
    return row ? Loc("LOC_BUNDLE_POINTS", row->price()) : "";
}

int BundleView::TimesBought(int id) {
    const auto* record = Service<RechargeService>().GetRechargeBundleItemInfo(id);
    // A bundle without a record has not been bought, so it counts as 0.
    return record ? static_cast<int>(record->bought_times()) : 0;
}

// A chain is sold out when its last part is sold out.
bool BundleView::IsSoldOut(const protocol::RechargeBundleShopActivityConfig& config) {
    const auto isUsedUp = [](uint32_t id, uint32_t limit) {
        // A limit of 0 means no limit, so such a bundle is never used up. With a limit of 3, the
        // third purchase uses it up.
        return limit != 0 && TimesBought(static_cast<int>(id)) >= static_cast<int>(limit);
    };
    if (config.bundle_type() != protocol::BundleTypeChianRoot)
        return isUsedUp(config.activity_id(), config.limit_times());
    // A chain without parts is not sold out. The check also keeps rbegin from being read on an
    // empty list.
    return !config.sub_bundle().empty() &&
           isUsedUp(config.sub_bundle().rbegin()->id(), config.sub_bundle().rbegin()->limit_times());
}

std::string BundleView::ButtonPicture(const protocol::RechargeBundleShopActivityConfig& config) {
    // A picture set in the config takes precedence over the one from the component table. The
    // result is empty if neither exists.
    if (!config.firstpay_btn_img().empty()) return config.firstpay_btn_img();
    const ui_component_list_raw* row = ui_component_list_raw::GetData(static_cast<int>(config.button_component()));
    return row ? row->url : "";
}

// --- Called by the host

void BundleView::SetRechargeBundleShopData(bool isBundlePopWindow, ActivityInfo* activityInfo, const Config& config) {
    mIsBundlePop = isBundlePopWindow;
    mActivityInfo = activityInfo;
    mConfig = config;
    mBundle.emplace(*config);
    // The timer may have disabled the buttons for the previous bundle. For a bundle without a time
    // limit it returns early and would never enable them again.
    if (mButtons) mButtons->SetEnabled(true);
    // Comes after all the fields are set, because the refreshed view reads the new bundle from
    // them.
    Refresh();
    FollowEvents();
}

// Refreshes the view when the bundle restarts, and when the event that gives points for spending money begins or ends,
// because the view shows these points.
void BundleView::FollowEvents() {
    const auto whatItTells = [this] {
        // The pair is compared as one value, so a change in either half causes a refresh. Without
        // an activity the start time counts as 0.
        return std::pair(Service<ActivityService>().IsAccumulatedRechargeActive(),
                         mActivityInfo ? mActivityInfo->record.activity_head().start_time() : 0);
    };
    Watch(whatItTells, &BundleView::Refresh);
    Every(1000, &BundleView::OnTimerUpdate);
}

void BundleView::OnShow() {
    RechargeService& shop = Service<RechargeService>();
    Listen(shop.OnRechargeSuccessNtfMsgRsp, [this](const protocol::RechargeSuccessNtfMsg& notice) {
        // The shop page shows a view before it passes the data, so the config may still be missing
        // here. Payments for things other than bundles are skipped.
        if (!mConfig || notice.recharge().entrance() != protocol::ReBundle) return;
        OnBought(notice.bundle_item());
        onPaid.Raise(notice.bundle_item());
    });
    Listen(shop.OnBuyRechargeBundleItemAckMsgRsp, [this](const protocol::BuyRechargeBundleItemAckMsg& answer) {
        // Free claims end here. They do not raise onPaid, so a host hears about payments only.
        if (mConfig && answer.ret() == protocol::RcOk) OnBought(answer.bundle_item());
    });
    // At the first show there may be no config yet, and then SetRechargeBundleShopData starts the
    // watching instead.
    if (mConfig) FollowEvents();
}

// --- The panel

BundleOffer BundleView::CurrentOffer() const {
    return {.id = static_cast<int>(mConfig->activity_id()),
            .iapId = static_cast<int>(mConfig->iap_id()),
            .limitTimes = static_cast<int>(mConfig->limit_times()),
            .goods = mBundle->Rewards,
            .hasDeliveries = !mConfig->goods_in_temp_bag().empty()};
}

// For views that bring their own controls. The buttons are enabled and disabled as one object,
// together with the countdown.
void BundleView::SellThrough(ui::Object& buttons, ui::Object& countDown) {
    mButtons = &buttons;
    mCountDown = &countDown;
}

void BundleView::SellThrough(Panel& panel) {
    SellThrough(panel, *panel.m_CountDown);
    mPanel = &panel;
    // Asks for the offer at the moment of the click, so the handler stays right when the view
    // changes to another bundle or part.
    const auto buy = [this] { Buy(CurrentOffer()); };
    panel.m_Button_Buy->onClick.Add(this, buy);
    panel.m_Button_Discount->onClick.Add(this, buy);
    panel.m_Button_Claim->onClick.Add(this, [this] { Claim(); });
    panel.m_Button_Go->onClick.Add(this, [this] { GoToShop(); });
}

void BundleView::ShowOffer(bool isUnlocked) {
    using Price = Panel::Page_c3;
    const BundleOffer offer = CurrentOffer();
    // An offer without a store product costs nothing.
    const bool isFree = offer.iapId == 0;
    mPanel->m_c1->SetSelectedPage(IsLimitedInTime() ? Panel::Page_c1::limited : Panel::Page_c1::lasting);
    mPanel->m_c2->SetSelectedPage(offer.limitTimes != 0 ? Panel::Page_c2::limited : Panel::Page_c2::unlimited);
    // The first match wins: a locked offer shows neither price nor claim button, and only a free
    // one can lead to the shop.
    mPanel->m_c3->SetSelectedPage(!isUnlocked     ? Price::locked
                                  : !isFree       ? Price::priced
                                  : LeadsToShop() ? Price::go
                                                  : Price::free);
    // The offer may be just a part of the bundle, while the discount in the config applies to the
    // bundle as a whole.
    const bool isWhole = offer.id == static_cast<int>(mConfig->activity_id());
    const bool isDiscounted = isWhole && !isFree && IsDiscounted(*mConfig);
    mPanel->m_c6->SetSelectedPage(isDiscounted ? Panel::Page_c6::discount : Panel::Page_c6::plain);
    if (isDiscounted) ShowDiscount(*mPanel->m_Button_Discount, *mConfig);
    mPanel->m_Button_Buy->SetText(PriceText(offer.iapId));
    mPanel->m_LimitTimes->SetText(LimitText(offer));
    const std::string points = isUnlocked ? PointsText(offer.iapId) : "";
    mPanel->m_HasRechargeEvent->SetSelectedPage(points.empty() ? Panel::Page_HasRechargeEvent::no
                                                               : Panel::Page_HasRechargeEvent::yes);
    mPanel->m_GetPoints->SetText(points);
}

std::string BundleView::LimitText(const BundleOffer& offer) const {
    // Shows the purchases made against the limit, such as 1/3 after one of three.
    return Loc("LOC_SHOP_BUY_LIMIT", fmt::format("{}/{}", TimesBought(offer.id), offer.limitTimes));
}

// --- Time left

bool BundleView::IsLimitedInTime() const { return mActivityInfo && !mActivityInfo->IsLongTimeActivity(); }

// Needs an activity, which OnTimerUpdate checks first. Triggered bundles use MinLeftTime, whereas
// the others count down to the close of the activity and stop at 0.
int64_t BundleView::TimeLeft() const {
    const bool isTriggered = mConfig->triggerpack_last_time() != 0 ||
                             mActivityInfo->GetActivityType() == protocol::AtClientTriggerRechargeBundleShop;
    return isTriggered ? mActivityInfo->MinLeftTime() : std::max<int64_t>(0, mActivityInfo->CloseLeftTime());
}

void BundleView::OnTimerUpdate() {
    // Bundles without a time limit have no countdown. One check covers both controls, because
    // SellThrough sets them together.
    if (!IsLimitedInTime() || !mButtons) return;
    const bool isOnSale = mActivityInfo->IsActive();
    // When the sale is over, the text shows zero time and the buttons are disabled. If the
    // activity becomes active again, the next tick enables them.
    mCountDown->SetText(HotfixUtils::TimeToLocString(isOnSale ? TimeLeft() : 0));
    mButtons->SetEnabled(isOnSale);
}
