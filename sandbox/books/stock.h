// How many of each stackable item a player has. Only for use by the files of sandbox/books.
#pragma once

#include "protocol/item/item_bag.pb.h"
#include "sandbox/books/books.h"

namespace sandbox {

// Changes of item counts, sent to the client in one notification.
class StockChanges {
public:
    StockChanges(Player& player, protocol::ItemChgSource source);

    void Take(const Items& price, protocol::RetCode code);
    int64_t Put(const Item& item);  // returns the number that did not fit
    void Tell();

private:
    void Change(int64_t itemId, int64_t change);

    Player& mPlayer;
    protocol::ItemChgNtfMsg mNotice;
    Items mChanges;
};

int64_t RoomFor(const Player& player, int64_t itemId);
void RaiseLevel(Player& player);  // by one; also raises the limit of orders (energy)

}  // namespace sandbox
