// Offers of the shop where players exchange points from a gacha.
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
    int32_t Cost;  // in gacha points

    item_raw* GetItemConfig() const;
    ship_info_raw* GetShipConfig() const;  // null if the item is not a ship
};

// Parses the format "101,1,500|205,3,1200": item, number, cost. Skips invalid offers.
std::vector<GachaShopItem> GachaShopItems(const protocol::GachaInfoRaw& gacha);
