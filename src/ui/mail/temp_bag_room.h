// Checks whether the player has room for items. Without room, they go to the temporary bag, or stay there.
#pragma once

#include "items/item_list.h"

class CommonItemData;

enum class TempBagRoom { Enough, ForSomePoints, NoPoints, NoQuarters, NoBerth, BerthToBuy };

TempBagRoom RoomFor(const CommonItemData& item);
bool IsRoomForAll(const CommonItemList& items);
