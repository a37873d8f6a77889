#pragma once

#include "items/item_list.h"
#include "ui/common/items/common_item_view.h"

namespace ui {
class Object;
}

// `button` must fit the item: create it from the item's CommonTransitionItemViewUrl().
ICommonItemView& ShowBattleReward(ui::Object& button, const std::shared_ptr<CommonItemData>& item, ItemStyleType style,
                                  bool isFirstWin);

// Returns the item in `loot` that is the sold crew: one with the same attributes, or else of the same kind, or null.
// Loot in the temporary bag has no id to compare.
std::shared_ptr<CommonItemData> FindSoldLoot(const CommonItemList& loot, const CommonItemList& sold);
