#pragma once

#include "items/item_list.h"
#include "ui/common/items/common_item_view.h"

namespace ui {
class Object;
}

// `button` must fit the item: create it from the item's CommonTransitionItemViewUrl().
ICommonItemView& ShowBattleReward(ui::Object& button, const std::shared_ptr<CommonItemData>& item, ItemStyleType style,
                                  bool isFirstWin);

// Returns the crew in `loot` that the player has just sold, or null.
std::shared_ptr<CommonItemData> FindSoldLoot(const CommonItemList& loot, const CommonItemList& sold);
