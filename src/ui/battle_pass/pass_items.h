// Shows rewards in the pass's pop-ups. A tap shows their details. For a ship, these are on another page, so the pop-up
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
