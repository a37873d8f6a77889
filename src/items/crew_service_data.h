// The crews of the player, in the bag and on the ships.
#pragma once

#include <map>

#include "items/crew_item_data.h"
#include "protocol/crew/crew_data.pb.h"

struct CrewServiceData {
    std::map<uint64_t, std::shared_ptr<CrewItemData>> CrewBagMap;  // by crew, accessories too
    std::map<uint64_t, CrewList> ShipCrewMap;                      // by ship
    std::vector<uint64_t> NewReceivedCrews;                        // not yet looked at
    std::vector<uint64_t> AllCrews;  // that have been on a ship or came new since the login
    std::shared_ptr<CrewItemData> LastUpdateShipCrew;
    std::vector<protocol::CrewLvUpFailInfo> CrewLvUpFailInfoList;  // one for each level
};
