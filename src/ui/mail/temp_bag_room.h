// Whether there is room for what the player wants to take out of the temporary bag, or for what would go there.
#pragma once

#include "items/item_list.h"

class CommonItemData;

enum class TempBagRoom { Enough, ForSomePoints, NoPoints, NoQuarters, NoBerth, BerthToBuy };

TempBagRoom RoomFor(const CommonItemData& item);
bool IsRoomForAll(const CommonItemList& items);
