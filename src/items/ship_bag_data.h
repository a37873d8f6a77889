// The player's ships.
#pragma once

#include <unordered_map>

#include "items/ship_item_data.h"
#include "protocol/player/level_rewards_data.pb.h"

struct ShipBagData {
    ShipItemList Ships;  // in the order of receipt
    std::unordered_map<uint64_t, std::shared_ptr<ShipItemData>> ShipsById;
    std::vector<uint32_t> UnlockedShips;                      // types of ships that the player has ever owned
    std::vector<uint64_t> NewReceivedShips;                   // ships that the player has not viewed yet
    int XPBoostsExpireTime = 0;                               // server time in seconds
    std::vector<protocol::ExpGoldItemInfo> ExpGoldItemInfos;  // silver boosts; only the first one is active
    std::vector<uint32_t> BuiltFragmentShipList;              // types of ships that the player has built from fragments
};
