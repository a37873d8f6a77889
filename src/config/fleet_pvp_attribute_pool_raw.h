// Possible attributes of a tower in the fleet siege: an aura, a limitation of ships, or both.
#pragma once

#include "config/fleet_pvp_attribute_pool_columns.h"
#include "config/fleet_pvp_aura_raw.h"
#include "config/fleet_pvp_ship_limitation_raw.h"

struct fleet_pvp_attribute_pool_raw : Record<fleet_pvp_attribute_pool_raw, fleet_pvp_attribute_pool_columns> {
    fleet_pvp_aura_raw* Aura_Ref() const { return aura_id ? fleet_pvp_aura_raw::GetData(aura_id) : nullptr; }
    fleet_pvp_ship_limitation_raw* Limit_Ref() const {
        return limitation_id ? fleet_pvp_ship_limitation_raw::GetData(limitation_id) : nullptr;
    }
};
