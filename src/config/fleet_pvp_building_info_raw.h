// The types of towers in the fleet siege, and the layout of their battles.
#pragma once

#include "config/fleet_pvp_building_info_columns.h"

struct fleet_pvp_building_info_raw : Record<fleet_pvp_building_info_raw, fleet_pvp_building_info_columns> {
    std::string BuildingName() const;  // contains {0} for the tower's number
};
