// The ships of the player.
#pragma once

#include <tsl/ordered_map.h>

#include "items/ship_item_data.h"
#include "protocol/player/level_rewards.pb.h"

struct ShipBagData {
    tsl::ordered_map<uint64_t, std::shared_ptr<ShipItemData>> Ships;
    std::vector<uint32_t> UnlockedShips;                      // kinds that the player has ever had
    std::vector<uint64_t> NewReceivedShips;                   // not yet looked at
    int XPBoostsExpireTime = 0;                               // server seconds
    std::vector<protocol::ExpGoldItemInfo> ExpGoldItemInfos;  // active boosts of silver
    std::vector<uint32_t> BuiltFragmentShipList;              // kinds that were built from fragments
};
