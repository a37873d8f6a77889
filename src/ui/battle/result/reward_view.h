// One reward in the list of a result window.
#pragma once

#include "items/item_list.h"
#include "ui/common/items/common_item_view.h"

namespace ui {
class Object;
}

// The button is the one that the item names for appearing.
ICommonItemView& ShowBattleReward(ui::Object& button, const std::shared_ptr<CommonItemData>& item, ItemStyleType style,
                                  bool isFirstWin);

// Loot that has gone to the temporary bag has no id. This finds the crew with the attributes of the one that was sold
// from there, else one of its kind, else none.
std::shared_ptr<CommonItemData> FindSoldLoot(const CommonItemList& loot, const CommonItemList& sold);
