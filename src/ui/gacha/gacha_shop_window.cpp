/*
 * Sells items and ships for the points of a gold pool's activity. SetData stores the activity's
 * config, Refresh builds the offers from it, and a click on a row leads through ShowBuyWindow to
 * OnConfirmBuyItem. Items are bought in a tips window over the shop; for a ship the shop hides,
 * and it opens again when the ship's window closes. mSelectedItem carries the chosen offer to the
 * purchase, and mCloseBuyView closes whichever window offered it.
 */
#include "ui/gacha/gacha_shop_window.h"

#include <algorithm>

#include "config/loc.h"
#include "config/localized_units.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "services/activities/activity_service.h"
#include "services/gacha/gacha_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/bag/temp_bag_warning.h"
#include "ui/common/ask_server.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_ship_rows.h"
#include "ui/hangar/ship_info_window.h"
#include "ui/lobby/UI_GachaShop_Item.h"
#include "ui/lobby/UI_GachaShop_Main.h"

namespace {

// Looks the activity up by id at each use instead of keeping a pointer. Callers must handle null.
const ActivityInfo* ExchangeActivity(int activityId) { return Service<ActivityService>().GetActivityInfo(activityId); }

// Merges items with the same id: two awards of 5 become one entry of 10. Ships are not merged, so
// each gets its own entry.
CommonItemList AwardsOfExchange(const protocol::GoldGachaExchangeItemAckMsg& answer) {
    CommonItemList awards;
    for (const protocol::Items& award : answer.award_items()) {
        const auto same = std::ranges::find(awards, static_cast<int>(award.cfg_id()), &CommonItemData::CfgId);
        if (same != awards.end()) (*same)->Amount += award.cnt();
        else if (auto item = CommonItemData::CreateCommonItemData(award)) awards.push_back(std::move(item));
    }
    for (const int kind : answer.award_ship_cfg_ids())
        if (auto ship = ShipOnShow(kind, false)) awards.push_back(std::move(ship));
    return awards;
}

}  // namespace

void UIGachaShopWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Frame->m_Button_Close});
}

void UIGachaShopWindow::OnHide() {
    UIWindow::OnHide();
    // An empty mData marks the window as hidden and makes Refresh return at once.
    mData.reset();
}

void UIGachaShopWindow::SetData(std::any data) {
    mData = std::any_cast<protocol::GoldGachaActivityConfig>(data);
    Refresh();
}

// Reads the current points from the activity, or 0 if the activity is gone.
int UIGachaShopWindow::Points() const {
    const ActivityInfo* activity = ExchangeActivity(mActivityId);
    return activity ? activity->Body().activity_gold_gacha().gain_points() : 0;
}

void UIGachaShopWindow::Refresh() {
    if (!mData) return;
    mActivityId = static_cast<int>(mData->activity_id());
    mItems = GachaShopItems(NeedGacha(mData->gacha_id()));
    // Drops offers whose item cannot be created, because ItemRenderer uses the item without a
    // check for null.
    std::erase_if(mItems, [](auto& offer) { return !CommonItemData::CreateCommonItemData(offer.ItemId, 1); });
    mMain->m_ItemList->Fill<lobby::UI_GachaShop_Item>(mItems, Guard(this, &UIGachaShopWindow::ItemRenderer));
    mMain->m_ptNum->SetText(ShortAmount(Points()));
}

void UIGachaShopWindow::ItemRenderer(lobby::UI_GachaShop_Item& row, const GachaShopItem& offer) {
    const auto item = CommonItemData::CreateCommonItemData(offer.GetItemConfig(), offer.ItemNum);
    row.m_item_loader->SetUrl(item->CommonItemViewUrl());
    dynamic_cast<ICommonItemView&>(*row.m_item_loader->Content()).SetCommonItemData(item);
    row.m_item_num->SetText(ShortAmount(offer.Cost));
    // A ship's row shows how many of her the player owns; other rows show the item's name.
    if (const auto* ship = dynamic_cast<const ShipItemData*>(item.get())) {
        const auto& berths = Service<ShipBagService>();
        const auto owned = static_cast<double>(berths.GetShipsByShipCfgId(ship->ShipCfgId()).size());
        row.m_bg->SetText(Loc("LOC_GACHASHOP_ITEMS_COUNT", HotfixUtils::ToKiloOrMillion(owned, 100'000, 1'000'000)));
    } else {
        row.m_bg->SetText(item->LocalizationName());
    }
    // Having exactly the cost is enough: 100 points for a cost of 100 select index 1.
    row.m_c_enough->SetSelectedIndex(Points() >= offer.Cost);
    row.onClick.Add(this, [this, item] { ShowBuyWindow(item); });
}

// The item must come from a row of mItems, since the result of the search is used unchecked. The
// offer is copied because Refresh replaces mItems.
void UIGachaShopWindow::ShowBuyWindow(const std::shared_ptr<CommonItemData>& item) {
    const GachaShopItem offer = *std::ranges::find(mItems, item->CfgId(), &GachaShopItem::ItemId);
    mSelectedItem = offer;
    if (const auto ship = std::dynamic_pointer_cast<ShipItemData>(item)) return ShowShipToBuy(ship);
    UIWindowManager::Instance().ShowWindow<UIItemBuyTipsWindow>(
        Guard(this, [this, item, offer](UIItemBuyTipsWindow* tips) {
            tips->SetBuyItemInfo(item, std::make_shared<UniversalItemData>(1, 0));
            tips->SetBuyItemButton("ui://LobbyRGBA/PT_Icon", offer.Cost, Points());
            tips->OnClickBuyListener = Guard(this, [this] { OnConfirmBuyItem(); });
            mCloseBuyView = Guard(tips, &UIItemBuyTipsWindow::CloseWindow);
        }));
}

// Both callbacks capture their data by value before Hide, because OnHide clears mData and comeBack
// needs it to open the shop again.
void UIGachaShopWindow::ShowShipToBuy(const std::shared_ptr<ShipItemData>& ship) {
    const auto comeBack = Guard(this, [this, data = *mData] {
        mSelectedItem.reset();
        UIWindowManager::Instance().ShowWindow<UIGachaShopWindow>(data);
    });
    const auto offerHer =
        Guard(this, [this, comeBack, offer = *mSelectedItem, id = mActivityId](UIShipInfoWindow* view) {
            // Set again when the ship's window opens, so the purchase finds the offer whatever
            // happened to the field in between.
            mSelectedItem = offer;
            view->ClaimShipFromType = ClaimShipFromType::GachaShop;
            view->SetGoldGachaShop(id, offer.Cost, Guard(this, [this] { OnConfirmBuyItem(); }));
            view->onClose = comeBack;
            mCloseBuyView = Guard(view, &UIShipInfoWindow::CloseWindow);
        });
    Hide();
    UIShipInfoWindow::Show(ship, offerHer);
}

// Checks the selection, the activity and the points before asking the server, and shows a toast if
// the event is over or the points fall short.
Task<> UIGachaShopWindow::OnConfirmBuyItem() {
    const ActivityInfo* activity = ExchangeActivity(mActivityId);
    if (!mSelectedItem) co_return;
    if (!activity || !activity->IsValid()) co_return Toast::ShowLocId("LOC_EVENT_FINISHED_TIPS");
    // Copied because the field may change during the waits below; closing the ship's window resets
    // it through comeBack.
    const GachaShopItem offer = *mSelectedItem;
    if (Points() < offer.Cost) co_return Toast::ShowLocId("LOC_GACHA_POINT_NOT_ENOUGH");
    if (!co_await PlayerRisksDeliveries({CommonItemData::CreateCommonItemData(offer.GetItemConfig(), offer.ItemNum)}))
        co_return;
    GachaService& service = Service<GachaService>();
    const auto answer = co_await AskServer(service.ReqGoldGachaExchange(mActivityId, offer.ItemId));
    // Without an answer the buying window stays open and nothing is refreshed.
    if (!answer) co_return;
    // Empties the field before the call, so the callback cannot run a second time or keep anything
    // captured.
    std::exchange(mCloseBuyView, {})();
    Refresh();
    // For an item of the pool type, the player sees what the server drew from it; otherwise the
    // bought item itself is shown.
    if (offer.GetItemConfig()->type == protocol::ITEM_TYPE_Pool) UIClaimItemsWindow::Show(AwardsOfExchange(*answer));
    else UIClaimItemsWindow::Show(CommonItemData::CreateCommonItemData(offer.ItemId, offer.ItemNum));
}

WINDOW(UIGachaShopWindow, .layer = UILayerOrder::POP, .blurred = true)
