// Offers of the shop where the points of a gacha are exchanged.
#pragma once

#include <cstdint>
#include <vector>

struct item_raw;
struct ship_info_raw;

namespace protocol {
class GachaInfoRaw;
}

struct GachaShopItem {
    int32_t ItemId;
    int32_t ItemNum;
    int32_t Cost;  // in points

    item_raw* GetItemConfig() const;
    ship_info_raw* GetShipConfig() const;  // null when it is no ship
};

// Operators write them as "101,1,500|205,3,1200": item, number, cost. What is no such offer is left out.
std::vector<GachaShopItem> GachaShopItems(const protocol::GachaInfoRaw& gacha);
