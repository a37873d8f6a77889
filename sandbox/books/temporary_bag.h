// The temporary bag, where rewards and purchases wait for a while. Beyond its size it holds what comes, too.
#pragma once

#include "sandbox/books/books.h"

namespace sandbox {

// Deed: what he has not fetched in time.
struct LeftDeliveries {
    const Items& items;
};

// For what has found no room.
void LeaveInTemporaryBag(Player& player, const Item& item);
void LeaveInTemporaryBag(Player& player, const protocol::ShipInfo& ship);
void LeaveInTemporaryBag(Player& player, const protocol::CrewInfo& crew);

// The items of a row of temp_bag, as the columns reward_in_temp_bag name it; nothing for 0.
void GrantToTemporaryBag(Player& player, int rowId);

}  // namespace sandbox
