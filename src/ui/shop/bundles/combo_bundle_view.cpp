/*
 * Lists the parts of a combo bundle, each with its own price and limit, and tracks the progress
 * towards an extra reward. Parts turns the config into offers, Refresh draws a row for each, and a
 * row's button passes its offer to the base class's Buy. BoughtAndUnclaimed derives the progress
 * from counters in the activity info; it drives the progress bar, the claim button and the check
 * on click. Purchases come back through OnBought, and claims through the answer handled in OnShow.
 */
#include "ui/shop/bundles/combo_bundle_view.h"

#include "protocol/activity/activity_points.pb.h"
#include "protocol/shop/recharge.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/show_progress.h"
#include "ui/lobby/UI_ComboBundle_Item.h"
#include "ui/lobby/UI_ComboBundle_Main.h"
#include "ui/shop/bundles/bundle_shop_main_view.h"

UIComboBundleShopSubView::UIComboBundleShopSubView() = default;

void UIComboBundleShopSubView::Init() {
    // This overload suits a page without a single offer panel: the base class disables the whole
    // list when the time is over, while the rows connect their own buttons in Refresh.
    SellThrough(*mMain->m_BundleList, *mMain->m_CountDown);
    mMain->m_claim_extra_btn->onClick.Add(this, [this] {
        // Checks the count again at the moment of the click, since the button's state dates from
        // the last RefreshProgressBar.
        if (BoughtAndUnclaimed() >= static_cast<int>(mConfig->combo_bundle_extra_reward_limit()))
            Service<RechargeService>().SendClaimComboExtraRewardReqMsg(static_cast<int>(mConfig->activity_id()));
    });
}

void UIComboBundleShopSubView::OnShow() {
    BundleView::OnShow();
    RechargeService& shop = Service<RechargeService>();
    // A progress message changes just the counters, so the rows are not filled again.
    Listen(shop.OnUpdateActivityRechargeComboBundleNtfMsgRsp, &UIComboBundleShopSubView::RefreshProgressBar);
    Listen(shop.OnTakeActivityRechargeComboBundleExtraRewardAckMsgRsp,
           [this](const protocol::TakeActivityRechargeComboBundleExtraRewardAckMsg& answer) {
               // The service can report failures and claims for other activities, neither of which
               // may show this bundle's reward.
               if (answer.ret() != protocol::RcOk || answer.activity_id() != mConfig->activity_id()) return;
               ShowRewards(GoodsRewards(mConfig->combo_bundle_extra_rewards()), false);
               RefreshProgressBar();
               // The parent is not necessarily the bundle shop's main view. For another parent the
               // cast gives null, and there is no tab to update.
               if (auto* host = dynamic_cast<UIRechargeBundleShopMainView*>(Parent())) host->RefreshTabRedDot();
           });
}

std::vector<BundleOffer> UIComboBundleShopSubView::Parts() const {
    std::vector<BundleOffer> parts;
    for (const auto& part : mConfig->combo_bundle())
        parts.push_back({.id = static_cast<int>(part.id()),
                         .iapId = static_cast<int>(part.iap_id()),
                         .limitTimes = static_cast<int>(part.limit_times()),
                         .goods = GoodsRewards(part.goods(), part.goods_in_temp_bag()),
                         .hasDeliveries = !part.goods_in_temp_bag().empty()});
    return parts;
}

void UIComboBundleShopSubView::Refresh() {
    mMain->m_bgLoader->SetUrl(mConfig->bg());
    mMain->m_title->SetText(FindPublishedText(mConfig->title()));
    mMain->m_CountDown->SetVisible(IsLimitedInTime());
    mMain->m_extra_reward_title->SetText(FindPublishedText(mConfig->desc1()));
    mMain->m_extra_reward_desc->SetText(
        GetBackendLocalizedString(mConfig->desc2(), mConfig->combo_bundle_extra_reward_limit()));
    FillItems(*mMain->m_reward_list, GoodsRewards(mConfig->combo_bundle_extra_rewards()));
    mMain->m_BundleList->Fill<lobby::UI_ComboBundle_Item>(
        Parts(), Guard(this, [this](lobby::UI_ComboBundle_Item& row, const BundleOffer& offer) {
            // The offers come from Parts(), which copies the ids from this same list, so the
            // search finds an entry and its result is used without comparing it with the end.
            const auto& part = *std::ranges::find(mConfig->combo_bundle(), static_cast<uint32_t>(offer.id),
                                                  &protocol::RechargeBundleShopActivityConfigComboRaw::id);
            row.SetName(std::to_string(offer.id));
            row.m_Title->SetText(FindPublishedText(part.title()));
            row.m_Desc->SetText(FindPublishedText(part.desc()));
            FillItems(*row.m_list, offer.goods);
            row.m_LimitText->SetText(LimitText(offer));
            row.m_GetPoints->SetText(PointsText(offer.iapId));
            row.m_Buy_Btn->SetText(PriceText(offer.iapId));
            row.m_Buy_Btn->SetEnabled(TimesBought(offer.id) < offer.limitTimes);
            // The offer is captured by value, because the vector returned by Parts() is a
            // temporary that is gone by the time of a click.
            row.m_Buy_Btn->onClick.Add(this, [this, offer] { Buy(offer); });
        }));
    RefreshProgressBar();
}

// Each claim uses up one full set of purchases, and a surplus counts towards the next. With a
// limit of 3, 7 purchases and 1 claim leave 7 - 3 * 1 = 4, enough to claim again, after which 1
// remains. Without activity info the progress is 0.
int UIComboBundleShopSubView::BoughtAndUnclaimed() const {
    if (!mActivityInfo) return 0;
    const auto& progress = mActivityInfo->Body().activity_recharge_combo_bundle();
    return progress.total_bought_times() -
           static_cast<int>(mConfig->combo_bundle_extra_reward_limit()) * progress.exchanged_times();
}

void UIComboBundleShopSubView::RefreshProgressBar() {
    const int needed = static_cast<int>(mConfig->combo_bundle_extra_reward_limit()), bought = BoughtAndUnclaimed();
    ShowProgress(*mMain->m_progressbar_combo, *mMain->m_Progress, bought, needed);
    mMain->m_claim_extra_btn->SetEnabled(bought >= needed);
}

void UIComboBundleShopSubView::OnBought(const protocol::RechargeBundleItemInfo& record) {
    // Parts() returns a fresh copy, so calling Refresh inside the loop does not disturb the
    // iteration. A record that matches no part changes nothing.
    for (const BundleOffer& offer : Parts()) {
        if (static_cast<int>(record.bundle_item_id()) != offer.id) continue;
        ShowRewards(offer.goods, offer.hasDeliveries);
        Refresh();
        if (auto* host = dynamic_cast<UIRechargeBundleShopMainView*>(Parent())) host->RefreshTabRedDot();
    }
}
