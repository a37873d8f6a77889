/*
 * Shows one item with its name and description, together with the recharge shop's offers of the
 * type that the model names; Init must run before SetData, because it creates the view behind
 * mOffers.
 */
#include "ui/shop/item_recharge_shop_window.h"

#include "items/common_item_data.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ItemRechargeShop_Main.h"
#include "ui/shop/recharge_shop_view.h"

UIItemRechargeShopWindow::UIItemRechargeShopWindow() = default;

void UIItemRechargeShopWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close});
    mOffers = &UIViewManager::Instance().CreateView<UIRechargeShopView>(mMain->m_list);
    mOffers->SetParent(*this, true);
}

void UIItemRechargeShopWindow::SetData(std::any data) {
    const auto model = std::any_cast<UIItemRechargeShopWindowModel>(data);
    // Without item data the item's part of the window is left unchanged, but the offers are still
    // selected below.
    if (const auto item = CommonItemData::CreateCommonItemData(model.itemCid, 1)) {
        mMain->m_item->SetCommonItemData(item);
        mMain->m_item->SetStyleType(ItemStyleType::NoNum);
        mMain->m_itemName->SetText(item->LocalizationName());
        mMain->m_itemDesc->SetText(item->LocalizationDesc());
    }
    mOffers->SetRechargeShopType(model.rechargeShopType, 0);
}

WINDOW(UIItemRechargeShopWindow, .layer = UILayerOrder::POP)
