/*
 * Shows an enchantment on a drop's button, and opens the tips window for it on a click.
 */
#include "ui/nation_war/special_drop_item.h"

#include "config/crew_enchant_min_max_desc.h"
#include "ui/common/item_tips/item_buy_tips_window.h"
#include "ui/framework/ui_window_manager.h"

void lobby::UI_NationWar_DropItem_Special_Item::SetItemData(const crew_enchant_min_max_desc& desc) {
    m_Button_Item_S->SetEnchantDescData(desc);
    m_Button_Item_S->SetStyleType(ItemStyleType::SpecialDrop);
    m_Name->SetText(desc.LocalizationAttrChange());
    // Copies `desc`, because the click comes later, when the reference may have gone.
    onClick.Add(this, [desc] {
        UIWindowManager::Instance().ShowWindow<UIItemBuyTipsWindow>(
            Unguarded([desc](UIItemBuyTipsWindow* tips) { tips->SetItemInfo(desc); }));
    });
}
