/*
 * Shows the name and description of one item, together with what the player owns of the same
 * subtype. SetItemData reads the stock from the bag service when it is called, so later changes in
 * the bag need another call. The background, the close button and the confirm button all just hide
 * the window.
 */
#include "ui/bag/potion_tips_window.h"

#include "framework/text/number_text.h"
#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_PotionTips_Main_Transition.h"
#include "ui/framework/ui_window_manager.h"

void UIPotionTipsWindow::Init() {
    UIWindow::Init();
    common::UI_PotionTips_Main& panel = *mMain->m_PotionTips_Main;
    HideOnClick({mMain->m_Bg, panel.m_Bg->m_Button_Close, panel.m_Button_Confirm});
}

// The item must not be null, because it is read at once.
void UIPotionTipsWindow::SetItemData(const std::shared_ptr<UniversalItemData>& item) {
    common::UI_PotionTips_Main& panel = *mMain->m_PotionTips_Main;
    panel.m_ItemName->SetText(item->LocalizationName());
    panel.m_ItemDesc->SetText(item->LocalizationDesc());
    panel.m_CurrentItem->SetCommonItemData(item);
    panel.m_CurrentItem->SetCommonItemTipsType(CommonItemTipsType::None);

    UniversalBagData& bag = Service<UniversalBagService>().Data();
    const UniversalItemList& stock = bag.GetItems(static_cast<protocol::ITEM_SUB_TYPE>(item->ItemSubType()));
    // The bool serves as the page index: 1 if nothing is owned, otherwise 0.
    panel.m_c1->SetSelectedIndex(stock.empty());
    panel.m_StockList->Fill<common::UI_Button_Item_S>(
        stock, Unguarded([](common::UI_Button_Item_S& cell, const std::shared_ptr<UniversalItemData>& owned) {
            cell.SetCommonItemData(owned);
            cell.SetCommonItemTipsType(CommonItemTipsType::None);
            // Set after the item data so that this text with the "x" prefix is the one that
            // remains.
            cell.m_text_num->SetText("x" + Utils::ToThousand(owned->Amount));
            cell.SetStyleType(ItemStyleType::Normal);
        }));
}

WINDOW(UIPotionTipsWindow, .layer = UILayerOrder::POP)
