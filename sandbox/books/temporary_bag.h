// The temporary bag, which keeps rewards and purchases for a limited time. New items may exceed its size.
#pragma once

#include "sandbox/books/books.h"

namespace sandbox {

// Deed (see deeds.h): items in the temporary bag expired before the player took them.
struct LeftDeliveries {
    const Items& items;
};

// These put things in the temporary bag for which the player has no room.
void LeaveInTemporaryBag(Player& player, const Item& item);
void LeaveInTemporaryBag(Player& player, const Items& items);
void LeaveInTemporaryBag(Player& player, const protocol::ShipInfo& ship);
void LeaveInTemporaryBag(Player& player, const protocol::CrewInfo& crew);

// Grants the items of a row of temp_bag, as used in the columns reward_in_temp_bag; nothing for 0.
void GrantToTemporaryBag(Player& player, int rowId);

}  // namespace sandbox
