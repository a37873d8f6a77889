// Checks whether the player has room for items. Items without room go to the temporary bag.
#pragma once

#include "items/item_list.h"

class CommonItemData;

enum class TempBagRoom { Enough, ForSomePoints, NoPoints, NoQuarters, NoBerth, BerthToBuy };

TempBagRoom RoomFor(const CommonItemData& item);
bool IsRoomForAll(const CommonItemList& items);
