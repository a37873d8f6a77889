// A reward in the list of a result window.
#pragma once

#include "items/item_list.h"
#include "ui/common/items/common_item_view.h"

namespace ui {
class Object;
}

// The button must be created from the item's CommonTransitionItemViewUrl().
ICommonItemView& ShowBattleReward(ui::Object& button, const std::shared_ptr<CommonItemData>& item, ItemStyleType style,
                                  bool isFirstWin);

// Loot in the temporary bag has no id. Returns the crew with the same attributes as the sold one, otherwise one of the
// same kind, or null.
std::shared_ptr<CommonItemData> FindSoldLoot(const CommonItemList& loot, const CommonItemList& sold);
