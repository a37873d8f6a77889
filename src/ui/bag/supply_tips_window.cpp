/*
 * Finds a refill for a point item, shows it and requests it from the server. SetItem looks in the
 * temporary bag first and falls back to the shop; the result is kept in mOffer, with mTempBagId
 * telling the two sources apart. Both buttons lead to TakeWithinLimit, which may ask about lost
 * raid points before Take sends the request. After a success the listener runs, the window hides
 * and the claimed item is shown. SetItem must come before any click, since the later steps rely on
 * the item it stores.
 */
#include "ui/bag/supply_tips_window.h"

#include "config/loc.h"
#include "config/shop_raw.h"
#include "config/temp_bag_supply_list_raw.h"
#include "items/item_kinds.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/item/temporary_bag.pb.h"
#include "services/bag/temp_bag_service.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "services/shop/shop_service.h"
#include "ui/bag/item_over_limit_tips_window.h"
#include "ui/common/UI_SupplyTips_Main_Transition.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// The offer contains either energy points or packs of them.
int64_t PointsIn(const CommonItemData& offer, const item_raw& pointItem) {
    if (offer.CfgId() == pointItem.id) return offer.Amount;
    // For a pack, p1 names the item inside and p2 how many each pack holds. Three packs with a p2
    // of 10 give 30 points, and a pack of something else gives 0.
    return offer.ItemBaseData()->p1 == pointItem.id ? offer.ItemBaseData()->p2 * offer.Amount : 0;
}

}  // namespace

bool UISupplyTipsWindow::IsPointItem(int itemSubType) {
    return itemSubType == protocol::ItemSubOperationPoint || itemSubType == protocol::ItemSubRaidPoint ||
           itemSubType == protocol::ItemSubLeviathanPoint;
}

void UISupplyTipsWindow::ShowFor(const item_raw& pointItem, Callback<void()> onSupplied) {
    UIWindowManager::Instance().ShowWindow<UISupplyTipsWindow>(
        Unguarded([item = &pointItem, onSupplied](UISupplyTipsWindow* window) {
            window->SetItem(*item);
            window->SetItemSupplementListener(onSupplied);
        }));
}

void UISupplyTipsWindow::Init() {
    UIWindow::Init();
    common::UI_SupplyTips_Main& panel = *mMain->m_SupplyTips_Main;
    HideOnClick({mMain->m_Bg, panel.m_Bg->m_Button_Close});
    panel.m_Button_Buy->onClick.Add(this, &UISupplyTipsWindow::OnBuyButtonClick);
    panel.m_Button_Confirm->onClick.Add(this, &UISupplyTipsWindow::OnUseButtonClick);
}

void UISupplyTipsWindow::OnHide() {
    UIWindow::OnHide();
    // Dropped here so that a listener from one showing can't run in the next one.
    mItemSupplementCallback = nullptr;
    mIsAsking = false;  // Take() cannot reset it, because hiding the window cancels Take()
}

// --- The offer

bool UISupplyTipsWindow::TempBagListSort(const protocol::TempBagItem& a, const protocol::TempBagItem& b) {
    return a.expire_time() < b.expire_time();
}

// Returns the entry of the temporary bag that the window offers to take, or null.
const protocol::TempBagItem* UISupplyTipsWindow::FindOffer() const {
    const temp_bag_supply_list_raw* supplies = temp_bag_supply_list_raw::GetData(mItemRaw->id);
    if (!supplies) return nullptr;
    const protocol::TempBagItem* first = nullptr;
    const auto consider = [&](const protocol::TempBagItem* entry) {
        // Keeps the entry that expires first. Null entries are skipped, and on equal times the one
        // found earlier stays.
        if (entry && (!first || TempBagListSort(*entry, *first))) first = entry;
    };
    for (const int id : supplies->temp_bag_id) consider(Service<TempBagService>().GetBagItemByBagCfgId(id));
    // The listed bag ids take priority: a match by item id is not considered even if it would
    // expire sooner.
    if (first) return first;
    for (const int id : supplies->item_id) consider(Service<TempBagService>().GetBagItemByItemID(id));
    return first;
}

void UISupplyTipsWindow::SetItem(const item_raw& pointItem) {
    using Page = common::UI_SupplyTips_Main::Page_c1;
    common::UI_SupplyTips_Main& panel = *mMain->m_SupplyTips_Main;
    mItemRaw = &pointItem;
    panel.m_Bg->m_title->SetText(pointItem.LocalizationName());
    const protocol::TempBagItem* entry = FindOffer();
    panel.m_c1->SetSelectedPage(entry ? Page::use : Page::buy);
    if (!entry) return SetBuyInfo();
    // Keeps the id and not the entry's pointer, because Take needs it later, when the bag may have
    // changed.
    mTempBagId = entry->id();
    const auto& held = entry->item_detail().item_item();
    ShowOffer(
        CommonItemData::CreateCommonItemData(static_cast<int>(held.item_id()), static_cast<int>(held.item_cnt())));
}

void UISupplyTipsWindow::SetBuyInfo() {
    // An empty id makes Take use the shop, so it must be cleared even if an earlier offer came
    // from the bag.
    mTempBagId.reset();
    mShopRaw = shop_raw::GetData(mItemRaw->id);
    // Without a shop row the offer is null. The window then shows the point item itself, and both
    // buttons do nothing.
    if (!mShopRaw) return ShowOffer(nullptr);
    common::UI_Button_CommonWithValue& button = *mMain->m_SupplyTips_Main->m_Button_Buy;
    button.SetUniversalItem(
        std::make_shared<UniversalItemData>(mShopRaw->price_item_id, static_cast<int64_t>(mShopRaw->price_item_amount)),
        true);
    button.SetUseCustomButtonClick(true);
    button.CheckUniversalItemEnough();
    ShowOffer(CommonItemData::CreateCommonItemData(mShopRaw->goods_item_id, mShopRaw->goods_item_amount));
}

// Null is allowed and means no offer: the icon, name and description fall back to the point item
// and the amount is left blank.
void UISupplyTipsWindow::ShowOffer(std::shared_ptr<CommonItemData> offer) {
    common::UI_SupplyTips_Main& panel = *mMain->m_SupplyTips_Main;
    mOffer = std::move(offer);
    panel.m_Offer->SetSelectedIndex(mOffer != nullptr);
    panel.m_Icon->SetUrl(mOffer ? mOffer->IconPath() : mItemRaw->IconPath());
    panel.m_ItemName->SetText(mOffer ? mOffer->LocalizationName() : mItemRaw->LocalizationName());
    panel.m_ItemDesc->SetText(UniversalItemData(mOffer ? mOffer->CfgId() : mItemRaw->id, 0).GetLocalizationDesc());
    panel.m_ItemNum->SetText(mOffer ? fmt::format("x{}", mOffer->Amount) : "");
}

// --- Accepting the offer

void UISupplyTipsWindow::OnUseButtonClick() {
    if (mOffer) TakeWithinLimit();
}

void UISupplyTipsWindow::OnBuyButtonClick() {
    // The check for enough currency runs only if there is an offer. When it reports a shortage,
    // nothing is requested.
    if (mOffer && !mMain->m_SupplyTips_Main->m_Button_Buy->TryShowResNotEnoughTips()) TakeWithinLimit();
}

// Warns if raid points above the limit would be lost. They refill while the window is open, so calculate the loss only
// now.
void UISupplyTipsWindow::TakeWithinLimit() {
    if (mIsAsking) return;
    // The other point items skip the limit check and are requested directly.
    if (mItemRaw->subtype != protocol::ItemSubRaidPoint) return void(Take());
    UniversalBagData& bag = Service<UniversalBagService>().Data();
    const int64_t room = bag.GetItemLimit(mItemRaw->id) - bag.GetItemAmount(mItemRaw->id);
    // With no room at all the player gets only a toast, and no request is sent.
    if (room <= 0) return Toast::ShowLocId("LOC_SUPPLY_RAID_POINT_TIPS");
    // With a limit of 100 and 95 held, the room is 5. An offer of 20 would lose 15, so the player
    // is asked; an offer of 5 loses 0 and is taken at once.
    const int lost = static_cast<int>(PointsIn(*mOffer, *mItemRaw) - room);
    if (lost <= 0) return void(Take());
    UIWindowManager::Instance().ShowWindow<UIItemOverLimitTipsWindow>(
        Guard(this, [this, lost](UIItemOverLimitTipsWindow* question) {
            question->SetItem(*mItemRaw, lost, Guard(this, [this, question] {
                question->HideWindow();
                Take();
            }));
        }));
}

Task<> UISupplyTipsWindow::Take() {
    // Sets the flag and tests its old value in one step, so a second call during a request ends
    // here and can't send another.
    if (std::exchange(mIsAsking, true)) co_return;
    // A local copy keeps the item alive and unchanged across the wait, even if the window gets a
    // new offer.
    const auto taken = mOffer;
    // A set id means the offer is from the bag. Otherwise mShopRaw is valid, because SetBuyInfo
    // makes a shop offer only after finding its row.
    const bool isTaken =
        mTempBagId ? (co_await AskServer(Service<TempBagService>().SendGetTempBagItemReqMsg(*mTempBagId))).has_value()
                   : (co_await AskServer(Service<ShopService>().SendBuyShopItemReqMsg(mShopRaw->id, 1))).has_value();
    // Reset before the result is checked, so the player can try again after a failure.
    mIsAsking = false;
    if (!isTaken) co_return;
    // Must run before Hide, since OnHide clears the listener.
    mItemSupplementCallback();
    Hide();
    UIClaimItemsWindow::Show(taken);
}

WINDOW(UISupplyTipsWindow, .layer = UILayerOrder::POP)
