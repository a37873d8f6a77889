/*
 * Turns a package into a list of item views, all marked as received or all normal, and gives each
 * one a tip that opens on request.
 */
#include "ui/mini_game/reward_items.h"

#include "config/item_package_raw.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/items/fill_items.h"

void FillRewardsOfPackage(ui::List& list, int packageId, bool isReceived) {
    CommonItemList items;
    CollectCommonItemsFromPackage(item_package_raw::GetData(packageId), items);
    FillRewards(list, items, isReceived ? ItemStateType::Received : ItemStateType::Normal);
    // Has to follow FillRewards, which provides the children. A child that isn't an
    // ICommonItemView makes the cast throw std::bad_cast.
    for (ui::Object* button : list.Children())
        dynamic_cast<ICommonItemView&>(*button).AddShowCommonItemTipsListener(ShowTipsAbove);
}
