#include "config/fleet_pvp_route_raw.h"

#include "base/log.h"
#include "base/text.h"

std::string fleet_pvp_route_raw::BuildingName() const {
    return Format(Need(Building_Ref(), "building of a siege tower").BuildingName(), building_index);
}
