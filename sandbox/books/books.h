// The books: all payments and grants go through these functions, which notify the client and report player actions
// to listeners (see deeds.h).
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

struct Item {
    int64_t id = 0;
    int64_t count = 1;
    bool operator==(const Item&) const = default;
};
using Items = std::vector<Item>;

Item ToItem(const CommonItemData& item);
Items ItemsOfPackage(int packageId, int64_t times = 1);  // empty for id 0; throws if the id is unknown
Items ItemsOfText(std::string_view text);                // pairs of id and count: "2,1000,50,20"

template <class Goods>  // a list of messages with goods_id and goods_num
Items ToItems(const Goods& goods, int64_t times = 1) {
    Items items;
    for (const auto& one : goods) items.push_back({one.goods_id(), one.goods_num() * times});
    return items;
}

int64_t CountOf(const Player& player, int64_t itemId);
int64_t LimitOf(const Player& player, int64_t itemId);  // the largest possible count if the item has no limit

// Takes the whole price, or refuses the request with `code`. Items with id or count 0 cost nothing.
void Pay(Player& player, const Items& price, protocol::ItemChgSource source,
         protocol::RetCode code = protocol::RcItemNotEnough);

// Everything that was granted, including what went to the temporary bag.
struct Granted {
    Items items;  // one entry per kind of item
    std::vector<protocol::ShipInfo> ships;
    std::vector<protocol::CrewInfo> crews;

    template <class List>
    void ListItems(List& list) const {
        for (const Item& item : items) {
            auto& entry = *list.Add();
            entry.set_cfg_id(static_cast<uint32_t>(item.id));
            entry.set_cnt(static_cast<uint32_t>(item.count));
        }
    }
};

// Opens packages, rolls random items, creates ships and crews, and raises the level with experience. Items without
// room, and packs of orders (the energy for battles), go to the temporary bag.
Granted Grant(Player& player, const Items& goods, protocol::ItemChgSource source);

// Pays and grants with one notification. Opens packs of orders instead of storing them. Raid orders above their limit
// are lost, and the request is refused if none would fit.
Granted Exchange(Player& player, const Items& price, const Items& goods, protocol::ItemChgSource source);

}  // namespace sandbox
