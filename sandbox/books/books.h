// The books: all that a player pays or is given goes through here. They send the notices and tell the deeds.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "protocol/item/item_change_source.pb.h"
#include "protocol/ret_code.pb.h"
#include "protocol/ship/ship.pb.h"

class CommonItemData;

namespace sandbox {

struct Player;

// So many of a row of the item table.
struct Item {
    int64_t id = 0;
    int64_t count = 1;
    bool operator==(const Item&) const = default;
};
using Items = std::vector<Item>;

Item ToItem(const CommonItemData& item);
Items ItemsOfPackage(int packageId, int64_t times = 1);  // none for 0; refuses a package that is not there
Items ItemsOfText(std::string_view text);                // as tables have them: "2,1000,50,20"

int64_t CountOf(const Player& player, int64_t itemId);
int64_t LimitOf(const Player& player, int64_t itemId);  // the most that a count can be, if it has none of its own

// All or nothing: it refuses with the code when something is lacking. Items with id or count 0 cost nothing.
void Pay(Player& player, const Items& price, protocol::ItemChgSource source,
         protocol::RetCode code = protocol::RcItemNotEnough);

// What came of a grant, whether it found room or not.
struct Granted {
    Items items;  // each kind once
    std::vector<protocol::ShipInfo> ships;
    std::vector<protocol::CrewInfo> crews;

    // For an answer's list of protocol::Items.
    template <class List>
    void ListItems(List& list) const {
        for (const Item& item : items) {
            auto& entry = *list.Add();
            entry.set_cfg_id(static_cast<uint32_t>(item.id));
            entry.set_cnt(static_cast<uint32_t>(item.count));
        }
    }
};

// Packages are opened, pools and random crews rolled, ships and crews made, experience raises the level. What finds no
// room waits in the temporary bag; so do packs of orders, until he needs them.
Granted Grant(Player& player, const Items& goods, protocol::ItemChgSource source);

// Both, in one notice, for goods that he wants now: packs of orders are opened too, and orders over their limit are
// lost, as his client has warned him. It refuses when not one of them would fit.
Granted Exchange(Player& player, const Items& price, const Items& goods, protocol::ItemChgSource source);

}  // namespace sandbox
