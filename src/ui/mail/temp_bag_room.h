// Checks if there is room for items that the player takes out of the temporary bag, or that would go into it.
#pragma once

#include "items/item_list.h"

class CommonItemData;

enum class TempBagRoom { Enough, ForSomePoints, NoPoints, NoQuarters, NoBerth, BerthToBuy };

TempBagRoom RoomFor(const CommonItemData& item);
bool IsRoomForAll(const CommonItemList& items);
