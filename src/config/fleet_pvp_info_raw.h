// The maps of the fleet siege.
#pragma once

#include <map>

#include "config/fleet_pvp_info_columns.h"
#include "config/fleet_pvp_route_raw.h"

struct fleet_pvp_info_raw : Record<fleet_pvp_info_raw, fleet_pvp_info_columns> {
    // The towers on this map, by id
    const std::map<int, fleet_pvp_route_raw*>& RouteConfigDictionary() {
        if (mRoutes.empty())
            for (fleet_pvp_route_raw* tower : fleet_pvp_route_raw::GetDataList())
                if (tower->rotation_id == id) mRoutes.emplace(tower->id, tower);
        return mRoutes;
    }

private:
    std::map<int, fleet_pvp_route_raw*> mRoutes;
};
