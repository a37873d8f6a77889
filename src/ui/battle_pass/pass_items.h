// Rewards in the pop-ups of the pass. A tap shows their details. Those of a ship open another page, so the pop-up
// closes.
#pragma once

#include "items/item_list.h"

class UIWindow;

namespace ui {
class List;
class Loader;
}  // namespace ui

void ShowPassItem(ui::Loader& loader, const std::shared_ptr<CommonItemData>& item, UIWindow& window);
void FillPassItems(ui::List& list, const CommonItemList& items, UIWindow& window);
