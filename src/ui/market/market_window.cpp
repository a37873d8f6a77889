/*
 * Shows the goods of the market, gets new ones when their time is over, and leads the player
 * through unlocking a slot or buying. Data flows one way: requests go to the market service, and
 * its events redraw the slots. A purchase passes a price check, a window that suits the kind of
 * goods, a room check for crew and ships, and last the check that the goods are still there.
 * Dialogs keep a copy of the slot as it was shown, which is what that last check compares with the
 * current data.
 */
#include "ui/market/market_window.h"

#include <algorithm>

#include "config/system_config.h"
#include "framework/time_manager.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/prices.h"
#include "items/ship_item_data.h"
#include "services/bag/universal_bag_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/market/refresh_shop_service.h"
#include "services/service_manager.h"
#include "ui/adverts/ad_rewarded_view.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/common/ask_server.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/item_tips/lack_item_window.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/loading/loading_tips_component.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_sell_tips_window.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/buy_ship_window.h"
#include "ui/hangar/ship_info_window.h"
#include "ui/lobby/UI_Button_MarketItem.h"
#include "ui/lobby/UI_Market_Main.h"

namespace {

constexpr int kPauseAfterFailure = 30'000;  // milliseconds until new goods are requested again after an error

RefreshShopService& Market() { return Service<RefreshShopService>(); }

// Returns true if the caller has to stop, after showing what is lacking. The price must not be
// null, so OnSlotClick tests an unlock price before it calls this.
bool TellIfTooExpensive(const std::shared_ptr<UniversalItemData>& price) {
    if (Service<UniversalBagService>().Data().IsItemCostEnough(*price)) return false;
    UILackItemWindow::ShowFor(*price);
    return true;
}

void ShowPrice(CommonWithValueButtonController& button, const std::shared_ptr<UniversalItemData>& price) {
    button.SetUniversalItem(price, true);
    button.CheckUniversalItemEnough();
}

// Returns true, and tells the player, if the slot now contains different goods. The purchase must then stop: its
// request only names the slot, so the server would sell the new goods.
bool TellIfGone(const MarketSlotData& shown) {
    // Looks for the very same item object among the current slots, not for an equal one. If an
    // update builds a new object, the goods count as changed even if they look alike. The slot id
    // cannot serve here, since it stays the same when the goods change.
    const bool isGone =
        std::ranges::count(Market().GetMarketData()->ItemSlotList, shown.Item, &MarketSlotData::Item) == 0;
    if (isGone) Toast::ShowLocId("LOC_MARKET_GOODS_CHANGED");
    return isGone;
}

// Closes a purchase window as soon as its goods are replaced, so the player does not go on
// deciding about something that is gone. The slot is copied, because the market data it came from
// may be replaced.
template <class Box>
void CloseWithGoods(Box& box, const MarketSlotData& shown) {
    box.Listen(Market().OnMarketDataUpdated, [&box, shown] {
        if (TellIfGone(shown)) box.CloseWindow();
    });
}

}  // namespace

UIMarketWindow::UIMarketWindow() = default;

LobbyCommonTopBar UIMarketWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_BUTTON_MARKET", Guard(this, &UIMarketWindow::Back));
}

void UIMarketWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_Background->LoadTexture("Market_BG");
    // The button asks for a manual refresh. The timers and OnShow use the other kind.
    mMain->m_Button_Refresh->AddClickListener(Guard(this, [this] { Refresh(true); }));
    mAdvert = &UIViewManager::Instance().CreateView<UIAdRewardedView>(mMain->m_Button_Ad);
    mAdvert->SetParent(*this, true);
}

void UIMarketWindow::OnShow() {
    UINavigationWindow::OnShow();
    Listen(Market().OnMarketDataUpdated, &UIMarketWindow::OnMarketDataUpdated);
    // Unlocking and buying redraw just the slots. OnMarketDataUpdated would also scroll back to
    // the start and restart the countdown.
    Listen(Market().OnNewSlotUnlocked, &UIMarketWindow::ShowSlots);
    Listen(Market().OnBoughtMarketItem, &UIMarketWindow::ShowSlots);
    mMain->m_Button_Refresh->SetUniversalItem(MarketRefreshCost());
    mMain->m_Button_Refresh->CheckUniversalItemEnough();
    mAdvert->SetAdInfo(EAdType::Market);
    // If the flag were still set from an earlier showing, Refresh would return at once and no new
    // goods could be requested.
    isRefreshing = false;
    // If no refresh is due, the data already at hand is shown.
    if (Market().CanAutoRefresh()) Refresh(false);
    else OnMarketDataUpdated();
}

void UIMarketWindow::OnHide() {
    UINavigationWindow::OnHide();
    // The loading tips are a shared component and would stay visible if the window closed during a
    // request.
    UILoadingTipsComponent::Instance().HideLoadingTips();
}

// --- New goods

Task<> UIMarketWindow::Refresh(bool isManually) {
    // Keeps a second request from starting while one is under way, for instance when a timer ends
    // just after the player has pressed the button.
    if (isRefreshing) co_return;
    isRefreshing = true;
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::loading);
    UILoadingTipsComponent::Instance().ShowLoadingTips(*mMain->m_LoadingTips);
    const auto answer = co_await AskServer(Market().ReqRefreshMarketData(isManually));
    isRefreshing = false;
    // On success the service's event brings the offers back. After a failure this call does it, or
    // the loading page would stay. It also sets up the next attempt.
    if (!answer) OnMarketDataUpdated();
}

void UIMarketWindow::OnMarketDataUpdated() {
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::offers);
    UILoadingTipsComponent::Instance().HideLoadingTips();
    ShowSlots();
    mMain->m_ItemList->ScrollToItem(0);
    WaitForNextGoods();
}

// With 5400 seconds left, the countdown runs for an hour and a half and then asks for new goods.
// With 0 left, the goods are due but have not come, so the next request waits for the pause. A
// negative value starts neither.
void UIMarketWindow::WaitForNextGoods() {
    // Stops a retry from an earlier call, which could otherwise fire while the new countdown runs.
    StopTimer(&UIMarketWindow::GetNewGoods);
    const int64_t left = Market().GetLeftMarketRefreshTimeSec();
    if (left == 0) After(kPauseAfterFailure, &UIMarketWindow::GetNewGoods);
    // Stays empty when nothing is left: that countdown is over at once and would send a request
    // without the pause.
    Callback<void()> onOver;
    if (left > 0) onOver = Guard(this, &UIMarketWindow::GetNewGoods);
    CountDown(*mMain->m_CountDown,
              {.until = ServerNow() + left, .format = TimeToStringType::HHMMSS_NO_UNIT, .onOver = onOver});
}

// --- The slots

void UIMarketWindow::ShowSlots() {
    // Without market data the list is left as it is.
    if (const MarketData* market = Market().GetMarketData())
        mMain->m_ItemList->Fill<lobby::UI_Button_MarketItem>(market->ItemSlotList,
                                                             Guard(this, &UIMarketWindow::FillSlot));
}

void UIMarketWindow::FillSlot(lobby::UI_Button_MarketItem& button, const MarketSlotData& slot) {
    using Button = lobby::UI_Button_MarketItem;
    button.SetName(std::to_string(slot.SlotId));
    // The click handler copies the slot, so it acts on what the button showed when it was drawn.
    button.onClick.Add(this, [this, slot] { OnSlotClick(slot); });
    button.m_c1->SetSelectedPage(slot.IsSoldOut() ? Button::Page_c1::sold_out : Button::Page_c1::on_sale);
    // The first match wins: a sold-out slot looks open even if it is not unlocked, and CanUnlock
    // marks the locked slot that the player can open next.
    button.m_c2->SetSelectedPage(slot.IsUnlocked || slot.IsSoldOut() ? Button::Page_c2::open
                                 : slot.CanUnlock                    ? Button::Page_c2::next_locked
                                                                     : Button::Page_c2::locked);
    button.m_c3->SetSelectedPage(slot.NoRarity() ? Button::Page_c3::plain : Button::Page_c3::rarity);
    if (slot.CanUnlock && slot.SlotUnlockPrice) ShowPrice(*button.m_Button_Unlock, slot.SlotUnlockPrice);
    button.m_Loader->SetUrl(slot.Item ? slot.Item->CommonItemViewUrl() : "");
    // The rest reads the item, so a slot without one ends here with its picture emptied.
    if (!slot.Item) return;
    ShowPrice(*button.m_Button_Value, slot.ItemPrice);
    button.SetText(slot.Item->LocalizationName());
    button.m_Rarity->SetRarity(slot.Item->Rarity());
    if (auto* view = dynamic_cast<ICommonItemView*>(button.m_Loader->Content())) {
        view->SetCommonItemData(slot.Item);
        view->SetStyleType(ItemStyleType::NoNum);
    }
}

// An open slot leads to buying and a locked one to unlocking. Sold-out slots, and locked ones that
// cannot be opened yet or have no price, ignore the click. If the player cannot pay, the window
// about the lacking item appears instead.
void UIMarketWindow::OnSlotClick(const MarketSlotData& slot) {
    if (slot.IsUnlocked) {
        if (!slot.IsSoldOut() && !TellIfTooExpensive(slot.ItemPrice)) AskToBuy(slot);
    } else if (slot.CanUnlock && slot.SlotUnlockPrice && !TellIfTooExpensive(slot.SlotUnlockPrice)) {
        AskToUnlock(slot);
    }
}

void UIMarketWindow::AskToUnlock(const MarketSlotData& slot) {
    CommonMessageBoxData()
        .SetCostMessageBox("LOC_MARKET_UNLOCK_SLOT_TITLE", "LOC_MARKET_UNLOCK_SLOT_TIPS", slot.SlotUnlockPrice,
                           Guard(this, [this] { Unlock(); }))
        .SetConfirmButtonLocText("LOC_MARKET_UNLOCK")
        .Show();
}

// The request names no slot, so the choice of the slot is up to the server.
Task<> UIMarketWindow::Unlock() { co_await AskServer(Market().ReqUnlockMarketItemSlot()); }

// --- Buying

void UIMarketWindow::AskToBuy(const MarketSlotData& slot) {
    if (slot.IsCrew()) return AskToBuyCrew(slot);
    if (slot.IsShip()) return AskToBuyShip(slot);
    UIWindowManager::Instance().ShowWindow<UIItemBuyTipsWindow>(Guard(this, [this, slot](UIItemBuyTipsWindow* tips) {
        CloseWithGoods(*tips, slot);
        tips->SetBuyItemInfo(slot.Item, slot.ItemPrice);
        tips->OnClickBuyListener =
            Guard(this, [this, slot, tips] { Buy(slot, Guard(tips, &UIItemBuyTipsWindow::CloseWindow)); });
    }));
}

void UIMarketWindow::AskToBuyCrew(const MarketSlotData& slot) {
    UIWindowManager::Instance().ShowWindow<UICrewSellTipsWindow>(
        slot.Item, Guard(this, [this, slot](UICrewSellTipsWindow* tips) {
            CloseWithGoods(*tips, slot);
            tips->SetWindowType(false, false);
            tips->SetBuyPrice(slot.ItemPrice);
            tips->OnClickBuyButtonListener.Add(this, [this, slot, tips] {
                const auto crew = std::dynamic_pointer_cast<CrewItemData>(slot.Item);
                const CrewService& quarters = Service<CrewService>();
                // Accessories have a bag of their own. An item that is not a CrewItemData is
                // checked against the crew bag. If the bag is full the tips stay open, so the
                // player can try again.
                if (crew && crew->IsAccessory() ? quarters.IsAccessoryBagFull() : quarters.IsCrewBagFull())
                    return Toast::ShowLocId("LOC_CREW_BAG_FULL_TIPS");
                Buy(slot, Guard(tips, &UICrewSellTipsWindow::CloseWindow));
            });
        }));
}

void UIMarketWindow::AskToBuyShip(const MarketSlotData& slot) {
    UIWindowManager::Instance().NavToShowWindow<UIShipInfoWindow>(Guard(this, [this, slot](UIShipInfoWindow* view) {
        CloseWithGoods(*view, slot);
        view->ClaimShipFromType = ClaimShipFromType::Market;
        view->SetShipInfoWindowBuyType(UIShipInfoWindow::ShipBuyType::Market, slot.ItemPrice,
                                       Guard(this, [this, slot, view] {
                                           // Room is checked on the click, not on opening, because
                                           // slots may be bought in between. A full hangar leads
                                           // to the window that sells ships, and nothing is bought
                                           // here yet.
                                           if (Service<ShipBagService>().IsSlotFull())
                                               UIWindowManager::Instance().ShowWindow<UIBuyShipWindow>();
                                           else Buy(slot, Guard(view, &UIShipInfoWindow::CloseWindow));
                                       }));
        view->SetShip(slot.ShipItem(), true, false);
    }));
}

// Slot and callback are taken by value, since both are used after a wait. The goods are checked
// after the player's answer, because they can change while the question is open. The window is
// closed after the request whether or not it succeeded.
Task<> UIMarketWindow::Buy(MarketSlotData slot, Callback<void()> closeTips) {
    if (!co_await PlayerRisksDeliveries({slot.Item}) || TellIfGone(slot)) co_return;
    co_await AskServer(Market().ReqBuyMarketItem(slot.SlotId));
    closeTips();
}

WINDOW(UIMarketWindow, .blurred = true)
