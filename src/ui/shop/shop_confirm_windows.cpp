/*
 * Runs the two windows that confirm a purchase and sends the request that matches the way of
 * paying. Init binds the three buttons to shared handlers, and SetData stores the model and fills
 * in the words, buttons and goods. Each handler hides the window, asks ShowTips whether the offer
 * can still be bought, and only then sends its message. SetData must run before a click, because
 * the handlers read mRechargeShopItem without checking it.
 */
#include "ui/shop/shop_confirm_windows.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "framework/text/number_text.h"
#include "framework/time_manager.h"
#include "items/common_item_data.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/payments/platform_store_manager.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/common/prices/price_buttons.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ShopConfirmL_Main.h"
#include "ui/lobby/UI_ShopConfirmS_Main.h"
#include "ui/lobby/UI_ShopConfirm_Goods.h"

namespace {

bool IsNotYetForSaleAgain(const RechargeShopItemModel& model) { return ServerNow() < model.NextAvaBuyTime; }

// A template, so that one body serves both layouts, which must each have fields with these names.
template <class Layout>
void ShowWords(Layout& main, const RechargeShopItemModel& model) {
    const auto& row = model.RechargeShopRaw;
    main.m_Frame->m_title->SetText(FindPublishedText(model.IsBundle() ? model.bundleConfig->title() : row.title()));
    main.m_desc->SetText(FindPublishedText(model.IsBundle() ? model.bundleConfig->desc1() : row.desc()));
    main.m_icon->SetUrl(model.Icon);
    main.m_Tag->SetSelectedIndex(model.Tag());
}

}  // namespace

// --- The buttons

void UIShopConfirmWindow::Bind(const PayButtons& buttons) {
    buttons.item.AddClickListener(Guard(this, &UIShopConfirmWindow::OnItemBuyClick));
    buttons.money.onClick.Add(this, &UIShopConfirmWindow::OnMoneyButtonClick);
    buttons.free.onClick.Add(this, &UIShopConfirmWindow::OnFreeButtonClick);
}

// The buttons follow the ways of paying: a price in items, a store product, or neither, which
// makes the offer free. An offer with both prices shows both buttons.
void UIShopConfirmWindow::SetButtons(const PayButtons& buttons) const {
    const RechargeShopItemModel& model = *mRechargeShopItem;
    buttons.item.SetVisible(model.ConsumeItem != nullptr);
    buttons.money.SetVisible(model.IapId() != 0);
    buttons.free.SetVisible(model.IsFree());
    buttons.money.SetText(PlatformStoreManager::Instance().Store().GetLocalizedPriceString(model.IapId()));
    if (model.ConsumeItem) {
        buttons.item.SetUniversalItem(model.ConsumeItem);
        buttons.item.CheckUniversalItemEnough();
    }
    for (ui::Object* button : {static_cast<ui::Object*>(&buttons.item), static_cast<ui::Object*>(&buttons.money),
                               static_cast<ui::Object*>(&buttons.free)})
        if (IsNotYetForSaleAgain(model)) button->SetGrayed(true);
}

// An ended event wins over a sold-out offer, and both win over a wait. The handlers ask this at
// the click, as the event may have ended or the wait run out since the window opened.
bool UIShopConfirmWindow::ShowTips() const {
    const RechargeShopItemModel& model = *mRechargeShopItem;
    if (model.IsOver() || model.IsSoldOut()) {
        Toast::ShowLocId(model.IsOver() ? "LOC_EVENT_FINISHED_TIPS" : "LOC_HAS_TRADE");
        return true;
    }
    // Bundles never get past this line, because Init leaves their NextAvaBuyTime at 0; the code
    // below can rely on a real row.
    if (!IsNotYetForSaleAgain(model)) return false;
    const protocol::RechargeShopRaw& row = model.RechargeShopRaw;
    if (model.IsFree()) {
        // Uses the full cd, not the time left until NextAvaBuyTime.
        const std::string period = HotfixUtils::TimeToLocString(row.cd(), TimeToStringType::ApproximatelyTime);
        Toast().Set(Loc("LOC_SHOP_CLAIM_DISABLE_TIPS", Loc("LOC_SHOP_REFRESH_TIPS", period))).Show();
    } else if (row.limit_type() != 0 && row.limit_times() != 0) {
        const std::string limit =
            Loc("LOC_SHOP_LIMIT_TYPE_TIPS_" + std::to_string(row.limit_type()), row.limit_times());
        Toast().Set(Loc("LOC_SHOP_BUY_DISABLE_TIPS", limit)).Show();
    }
    return true;
}

void UIShopConfirmWindow::OnMoneyButtonClick() {
    // Hides first, so the window is gone whether or not a request is sent.
    Hide();
    if (ShowTips() || mRechargeShopItem->IapId() == 0) return;
    // The kind has to go with the id, because Id is an activity id for a bundle and a row id
    // otherwise.
    Service<RechargeService>().SendRechargeOrderReqMsg(
        mRechargeShopItem->IsBundle() ? protocol::ReBundle : protocol::ReShop, mRechargeShopItem->Id());
}

// Only called if the player has enough items to pay.
void UIShopConfirmWindow::OnItemBuyClick() {
    Hide();
    if (ShowTips() || !mRechargeShopItem->ConsumeItem) return;
    // Needs no case for bundles, since Init gives a ConsumeItem only to rows.
    Service<RechargeService>().SendBuyRechargeShopItemReqMsg(mRechargeShopItem->Id());
}

void UIShopConfirmWindow::OnFreeButtonClick() {
    Hide();
    if (ShowTips() || !mRechargeShopItem->IsFree()) return;
    auto& shop = Service<RechargeService>();
    if (mRechargeShopItem->IsBundle()) shop.SendBuyRechargeBundleItemReqMsg(mRechargeShopItem->Id());
    else shop.SendBuyRechargeShopItemReqMsg(mRechargeShopItem->Id());
}

// --- The large window

void UIShopConfirmLPopWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close});
    Bind({*mMain->m_Button_Item, *mMain->m_Button_Money, *mMain->m_Button_Free});
}

void UIShopConfirmLPopWindow::SetData(std::any data) {
    // The cast needs exactly this pointer type and throws std::bad_any_cast for another one, such
    // as a shared pointer to const. The model is shared with the page, not copied.
    mRechargeShopItem = std::any_cast<std::shared_ptr<RechargeShopItemModel>>(data);
    ShowWords(*mMain, *mRechargeShopItem);
    SetButtons({*mMain->m_Button_Item, *mMain->m_Button_Money, *mMain->m_Button_Free});
    const auto render = [](lobby::UI_ShopConfirm_Goods& row, const auto& item) {
        row.m_icon->SetUrl(item->SmallIconPath());
        row.m_title->SetText(item->LocalizationName());
        row.m_num->SetText("x" + Utils::ToThousand(item->Amount));
    };
    mMain->m_list->Fill<lobby::UI_ShopConfirm_Goods>(mRechargeShopItem->Goods, Unguarded(render));
}

WINDOW(UIShopConfirmLPopWindow, .layer = UILayerOrder::POP, .blurred = true)

// --- The small window

void UIShopConfirmSPopWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close});
    Bind({*mMain->m_Button_Item, *mMain->m_Button_Money, *mMain->m_Button_Free});
}

void UIShopConfirmSPopWindow::SetData(std::any data) {
    mRechargeShopItem = std::any_cast<std::shared_ptr<RechargeShopItemModel>>(data);
    ShowWords(*mMain, *mRechargeShopItem);
    SetButtons({*mMain->m_Button_Item, *mMain->m_Button_Money, *mMain->m_Button_Free});
    const CommonItemList& goods = mRechargeShopItem->Goods;
    // Shows the first item's amount; the page opens this window only for offers with at most one
    // item.
    mMain->m_Num->SetText(goods.empty() ? "" : "x" + Utils::ToThousand(goods[0]->Amount));
}

WINDOW(UIShopConfirmSPopWindow, .layer = UILayerOrder::POP, .blurred = true)
