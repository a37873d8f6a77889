// The ships of the player.
#pragma once

#include <unordered_map>

#include "items/ship_item_data.h"
#include "protocol/player/level_rewards_data.pb.h"

struct ShipBagData {
    ShipItemList Ships;  // in the order in which they came
    std::unordered_map<uint64_t, std::shared_ptr<ShipItemData>> ShipsById;
    std::vector<uint32_t> UnlockedShips;                      // kinds that the player has ever had
    std::vector<uint64_t> NewReceivedShips;                   // not yet looked at
    int XPBoostsExpireTime = 0;                               // server seconds
    std::vector<protocol::ExpGoldItemInfo> ExpGoldItemInfos;  // boosts of silver: the first runs, the others wait
    std::vector<uint32_t> BuiltFragmentShipList;              // kinds that were built from fragments
};
