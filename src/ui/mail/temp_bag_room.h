// Whether there is room for what the player wants to take out of the temporary bag.
#pragma once

class CommonItemData;

enum class TempBagRoom { Enough, ForSomePoints, NoPoints, NoQuarters, NoBerth, BerthToBuy };

TempBagRoom RoomFor(const CommonItemData& item);
