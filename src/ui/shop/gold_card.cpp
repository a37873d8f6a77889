/*
 * Reads the state of the gold card from its activity, shows it on a page of the shop and in a
 * pop-up, and claims the daily gold. GoldCard::Current joins the activity with its published
 * config, and both views fetch it again in Refresh. Either half can be missing, so they test the
 * card before they buy or claim. Purchase only sends the order; the gold is shown when OnPurchased
 * gets the server's notice. The page and the pop-up share GoldCard::Claim.
 */
#include "ui/shop/gold_card.h"

#include "framework/text/number_text.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/shop/recharge_orders.pb.h"
#include "services/activities/activity_service.h"
#include "services/payments/platform_store_manager.h"
#include "services/service_manager.h"
#include "services/shop/gold_card_service.h"
#include "services/shop/recharge_service.h"
#include "ui/common/items/button_item_s.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_GoldCard_Main.h"
#include "ui/lobby/UI_GoldCard_Popup.h"
#include "ui/pop_window/notification_pop_window_manager.h"

namespace {

// Differences between two results count calendar days and not spans of 24 hours: 23:59 and 00:01
// of the next day are 1 apart.
int DateOf(int64_t seconds) { return static_cast<int>(seconds / kSecondsOfDay); }  // days since 1970, UTC

void ShowGold(int itemId, int64_t amount) {
    UIClaimItemsWindow::Show(CommonItemData::CreateCommonItemData(itemId, static_cast<int>(amount)));
}

}  // namespace

// --- The card

GoldCard GoldCard::Current() {
    for (ActivityInfo* activity : Service<ActivityService>().GetActivityInfos(protocol::AtGoldCard)) {
        if (!activity->IsValid()) continue;
        GoldCard card{activity,
                      ActivityService::FindConfig<protocol::GoldCardEventList>(protocol::AtGoldCard, activity->Id())};
        // The card is returned even without a config. The page can then still show the remaining
        // days, but no offer, and the card's bool test fails.
        if (!card.config) LogError("Gold card config not found: {}", activity->Id());
        return card;
    }
    LogError("Gold card activity not found.");
    return {};
}

// A buy_time of 0 means that no card was bought. At expired_time itself the card has already
// ended.
bool GoldCard::IsRunning() const {
    const auto& detail = activity->Body().activity_gold_card();
    return detail.buy_time() != 0 && ServerNow() < detail.expired_time();
}

// Compares dates, so after a claim at 23:59 UTC the next one is possible at 00:00.
bool GoldCard::IsClaimedToday() const {
    const auto& detail = activity->Body().activity_gold_card();
    return detail.buy_time() != 0 && DateOf(detail.last_taked_day_award_time()) >= DateOf(ServerNow());
}

// Today's date plays no part, which is why missed days stay in the count. For a card bought on day
// 100 that expires on day 130, with the last award on day 103, this gives 30 - 3 - 1 = 26.
int GoldCard::DaysLeft() const {
    const auto& detail = activity->Body().activity_gold_card();
    const int bought = DateOf(detail.buy_time());
    const int total = DateOf(detail.expired_time()) - bought;
    const int claimed = DateOf(detail.last_taked_day_award_time()) - bought;
    return total - claimed - 1;
}

// Takes the card by value, because a Refresh during the wait can replace the caller's mCard.
// Returns false, and shows no gold, if no answer came or the server refused.
Task<bool> GoldCard::Claim(GoldCard card) {
    const auto taken = co_await Service<GoldCardService>().RequestTake(card.ActivityId());
    if (!taken || taken->response.ret() != protocol::RcOk) co_return false;
    // One claim can cover several days: 3 days at 100 each show 300. The product is calculated in
    // 64 bits.
    ShowGold(static_cast<int>(card.config->get_item_eday()),
             int64_t{taken->takedDays} * card.config->get_item_eday_count());
    co_return true;
}

// --- The page in the shop

void UIGoldCardView::Init() {
    UIShoppingCenterViewBase::Init();
    mMain->m_reward_btn->onClick.Set(this, [this] { Reward(); });
    mMain->m_buy_btn->onClick.Set(this, &UIGoldCardView::Purchase);
}

void UIGoldCardView::OnShow() {
    UIShoppingCenterViewBase::OnShow();
    Refresh();
    // The card can expire, or a new day can begin, without a message from the server. The page
    // therefore watches both states. Without an activity the pair is fixed, because both methods
    // dereference it.
    Watch(
        [this] {
            return mCard.activity ? std::pair(mCard.IsRunning(), mCard.IsClaimedToday()) : std::pair(false, false);
        },
        &UIGoldCardView::Refresh);
    Listen(Service<RechargeService>().OnRechargeSuccessNtfMsgRsp, &UIGoldCardView::OnPurchased);
}

void UIGoldCardView::Refresh() {
    mCard = GoldCard::Current();
    if (!mCard.activity) return;
    // Kept for OnPurchased, which needs the expiry time from before the purchase, when the
    // activity may already hold the new one.
    mExpiredTime = mCard.activity->Body().activity_gold_card().expired_time();
    if (mCard.config) ShowOffer();
    // A card whose gold is all claimed is shown as not bought, even if it has not expired yet.
    const bool isRunning = mCard.IsRunning(), pays = isRunning && mCard.DaysLeft() > 0;
    mMain->m_c_bought->SetSelectedIndex(pays);
    mMain->m_c_rewarded->SetSelectedIndex(mCard.IsClaimedToday());
    mMain->m_countDown->SetText(isRunning ? std::to_string(mCard.DaysLeft()) : "");
}

void UIGoldCardView::ShowOffer() {
    const protocol::GoldCardEvent& card = *mCard.config;
    const auto show = [](ICommonItemView& view, uint32_t item, uint32_t amount) {
        view.SetCommonItemData(CommonItemData::CreateCommonItemData(static_cast<int>(item), static_cast<int>(amount)));
    };
    // With 300 now and 100 a day for 30 days, the total is 3,300. The sum is shown as the daily
    // item, so it needs both amounts to be of the same item.
    const uint32_t total = card.get_item_now_count() + card.get_item_eday_count() * card.days();
    show(*mMain->m_reward_now, card.get_item_now(), card.get_item_now_count());
    show(*mMain->m_reward_eDay, card.get_item_eday(), card.get_item_eday_count());
    show(*mMain->m_reward_total, card.get_item_eday(), total);
    mMain->m_reward_total->SetStyleType(ItemStyleType::NoNum);
    mMain->m_reward_total_count->SetText("x" + Utils::ToThousand(total));
    mMain->m_buy_btn->SetText(
        PlatformStoreManager::Instance().Store().GetLocalizedPriceString(static_cast<int>(card.iap())));
}

void UIGoldCardView::Purchase() {
    if (mCard) Service<RechargeService>().SendRechargeOrderReqMsg(protocol::ReGoldCard, mCard.ActivityId());
}

// A first card, or one bought after the last has expired, also gives the first day's gold.
void UIGoldCardView::OnPurchased(const protocol::RechargeSuccessNtfMsg& notice) {
    if (notice.recharge().entrance() != protocol::ReGoldCard || !mCard) return;
    const protocol::GoldCardEvent& card = *mCard.config;
    // Without an earlier card mExpiredTime is 0, which is also before today. A card that expires
    // today still counts as running. With 300 now and 100 a day, a new card shows 400 and a
    // renewal 300.
    const bool isNew = DateOf(mExpiredTime) < DateOf(ServerNow());
    ShowGold(static_cast<int>(card.get_item_now()),
             int64_t{card.get_item_now_count()} + (isNew ? card.get_item_eday_count() : 0));
    Refresh();
    Service<GoldCardService>().OnPurchaseGoldCard.Raise();
}

// The page is redrawn after a failed claim too, so it shows the activity's current state in both
// cases.
Task<> UIGoldCardView::Reward() {
    if (!mCard || mCard.IsClaimedToday()) co_return;
    co_await GoldCard::Claim(mCard);
    Refresh();
}

GATHERED(ShoppingCenterTabs& tabs) {
    tabs.Add<UIGoldCardView>(protocol::RstGoldCard, protocol::SysRechargeShopGoldCard);
}

// --- The pop-up

GATHERED(ServiceManager&) {
    auto& activities = Service<ActivityService>();
    activities.OnPopUpsDue.Add(&activities, [&activities] {
        if (activities.CheckPopupGoldCard())
            NotificationPopWindowManager::Instance().Add(
                {.OrderType = NotiPopWindowOrderType::GoldCard, .Url = UIGoldCardPopupWindow::Layout::kUrl}, false);
    });
}

void UIGoldCardPopupWindow::Init() {
    UIWindow::Init();
    mMain->onClick.Set(this, [this] { Reward(); });
}

void UIGoldCardPopupWindow::OnShow() {
    UIWindow::OnShow();
    Refresh();
    // Reward turns touch off, so it must be turned on again for the next time the window is shown.
    mMain->SetTouchable(true);
}

void UIGoldCardPopupWindow::Refresh() {
    mCard = GoldCard::Current();
    if (mCard.activity) mMain->m_countDown->SetText(std::to_string(mCard.DaysLeft()));
}

Task<> UIGoldCardPopupWindow::Reward() {
    // Keeps a second tap from sending another claim while the first one waits for its answer.
    mMain->SetTouchable(false);
    if (mCard) co_await GoldCard::Claim(mCard);
    Hide();  // also after an error, because the player cannot close this window
}

WINDOW(UIGoldCardPopupWindow, .layer = UILayerOrder::POP, .blurred = true)
