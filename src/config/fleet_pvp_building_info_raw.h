// The kinds of towers in the fleet siege, and how a battle at them is laid out.
#pragma once

#include "config/fleet_pvp_building_info_columns.h"

struct fleet_pvp_building_info_raw : Record<fleet_pvp_building_info_raw, fleet_pvp_building_info_columns> {
    std::string BuildingName() const;  // with {0} for the tower's number
};
