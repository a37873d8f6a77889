// Shows rewards in the pass's pop-ups. A tap on a ship closes the pop-up and opens the ship's page.
#pragma once

#include "items/item_list.h"

class UIWindow;

namespace ui {
class List;
class Loader;
}  // namespace ui

void ShowPassItem(ui::Loader& loader, const std::shared_ptr<CommonItemData>& item, UIWindow& window);
void FillPassItems(ui::List& list, const CommonItemList& items, UIWindow& window);
