// Rewards in the pop-ups of the pass. A tap tells what they are; that of a ship leads away, so the pop-up goes.
#pragma once

#include "items/item_list.h"

class UIWindow;

namespace ui {
class List;
class Loader;
}  // namespace ui

void ShowPassItem(ui::Loader& loader, const std::shared_ptr<CommonItemData>& item, UIWindow& window);
void FillPassItems(ui::List& list, const CommonItemList& items, UIWindow& window);
