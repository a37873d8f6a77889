/*
 * Loads the item's own button into the icon loader and fills it in the style for common drops,
 * with the default tips on a tap.
 */
#include "ui/common/items/special_drop.h"

#include "engine/ui/loader.h"
#include "items/common_item_data.h"
#include "ui/common/items/common_item_view.h"

namespace common {

void UI_SpecialDrop::SetItemData(const std::shared_ptr<CommonItemData>& item) {
    m_icon->SetUrl(item->CommonItemViewUrl());
    auto* view = dynamic_cast<ICommonItemView*>(m_icon->Content());
    // Content that is no item view stays as loaded.
    if (!view) return;
    view->SetCommonItemData(item);
    view->SetStyleType(ItemStyleType::CommonDrop);
    view->SetCommonItemTipsType(CommonItemTipsType::Default);
}

}  // namespace common
