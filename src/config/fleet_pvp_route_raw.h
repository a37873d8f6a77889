// The towers on the maps of the fleet siege, and the paths between them.
#pragma once

#include "config/fleet_pvp_building_info_raw.h"
#include "config/fleet_pvp_route_columns.h"

struct fleet_pvp_route_raw : Record<fleet_pvp_route_raw, fleet_pvp_route_columns> {
    fleet_pvp_building_info_raw* Building_Ref() const { return fleet_pvp_building_info_raw::GetData(building_id); }
    std::string BuildingName() const;  // includes the tower's number
};
