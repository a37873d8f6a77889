/*
 * Puts an item's own button into a loader: the item names the component, the loader creates it,
 * and the content is then filled through the item interfaces.
 */
#include "ui/common/items/item_in_loader.h"

#include "items/common_item_data.h"
#include "ui/common/items/common_item_view.h"

ui::Object* ShowItemIn(ui::Loader& loader, int itemId) {
    const auto item = itemId > 0 ? CommonItemData::CreateCommonItemData(itemId, 1) : nullptr;
    loader.SetUrl(item ? item->CommonItemViewUrl() : "");
    // The content is used right after SetUrl, so the component must be loaded synchronously.
    auto* view = dynamic_cast<ICommonItemView*>(loader.Content());
    if (!item || !view) return nullptr;
    view->SetCommonItemData(item);
    // The amount of 1 is only needed to create the item, so it is not shown.
    view->SetStyleType(ItemStyleType::NoNum);
    return loader.Content();
}

void ShowRewardIn(ui::Loader& loader, const std::shared_ptr<CommonItemData>& reward, ItemStateType state) {
    loader.SetUrl(reward ? reward->CommonItemStateViewUrl() : "");
    if (!reward) return;
    dynamic_cast<ICommonItemView&>(*loader.Content()).SetCommonItemData(reward);
    dynamic_cast<ICommonItemStateView&>(*loader.Content()).SetStateType(state);
    // Set for each state, so that a loader that showed Hint before reacts to taps again.
    loader.SetTouchable(state != ItemStateType::Hint);
}
