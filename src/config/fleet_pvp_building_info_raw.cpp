#include "config/fleet_pvp_building_info_raw.h"

#include "config/loc.h"

std::string fleet_pvp_building_info_raw::BuildingName() const { return Loc(name); }
