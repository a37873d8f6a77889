// Checks if there is room for items that leave the temporary bag, or would go into it.
#pragma once

#include "items/item_list.h"

class CommonItemData;

enum class TempBagRoom { Enough, ForSomePoints, NoPoints, NoQuarters, NoBerth, BerthToBuy };

TempBagRoom RoomFor(const CommonItemData& item);
bool IsRoomForAll(const CommonItemList& items);
