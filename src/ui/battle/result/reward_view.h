#pragma once

#include "items/item_list.h"
#include "ui/common/items/common_item_view.h"

namespace ui {
class Object;
}

// `button` must fit the item: create it from the item's CommonTransitionItemViewUrl().
ICommonItemView& ShowBattleReward(ui::Object& button, const std::shared_ptr<CommonItemData>& item, ItemStyleType style,
                                  bool isFirstWin);

// Finds the sold crew in `loot` by its attributes, or else by its kind, because loot in the temporary bag has no id.
// Returns null if there is none.
std::shared_ptr<CommonItemData> FindSoldLoot(const CommonItemList& loot, const CommonItemList& sold);
