// The player's crews, in the bag and on ships.
#pragma once

#include <map>

#include "items/crew_item_data.h"
#include "protocol/crew/crew_data.pb.h"

struct CrewServiceData {
    std::map<uint64_t, std::shared_ptr<CrewItemData>> CrewBagMap;  // by crew id; includes accessories
    std::map<uint64_t, CrewList> ShipCrewMap;                      // by ship id
    std::vector<uint64_t> NewReceivedCrews;                        // crews that the player has not viewed yet
    std::vector<uint64_t> AllCrews;  // crews that have been on a ship or were received since the login
    std::shared_ptr<CrewItemData> LastUpdateShipCrew;
    std::vector<protocol::CrewLvUpFailInfo> CrewLvUpFailInfoList;
};
