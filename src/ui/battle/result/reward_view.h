// One reward in the list of a result window.
#pragma once

#include "ui/common/items/common_item_view.h"

namespace ui {
class Object;
}

// The button is the one that the item names for appearing.
ICommonItemView& ShowBattleReward(ui::Object& button, const std::shared_ptr<CommonItemData>& item, ItemStyleType style,
                                  bool isFirstWin);
