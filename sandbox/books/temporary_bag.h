// The temporary bag keeps rewards and purchases for a limited time. It accepts new items even if it is full.
#pragma once

#include "sandbox/books/books.h"

namespace sandbox {

// Reported to listeners (see deeds.h) when items in the temporary bag have expired.
struct LeftDeliveries {
    const Items& items;
};

void LeaveInTemporaryBag(Player& player, const Item& item);
void LeaveInTemporaryBag(Player& player, const Items& items);
void LeaveInTemporaryBag(Player& player, const protocol::ShipInfo& ship);
void LeaveInTemporaryBag(Player& player, const protocol::CrewInfo& crew);

// Adds the items of a row of the table temp_bag. Does nothing for row 0.
void GrantToTemporaryBag(Player& player, int rowId);

}  // namespace sandbox
