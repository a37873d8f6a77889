// Which ships may defend or attack a tower of the fleet siege.
#pragma once

#include "config/fleet_pvp_ship_limitation_columns.h"

class ShipItemData;

struct fleet_pvp_ship_limitation_raw : Record<fleet_pvp_ship_limitation_raw, fleet_pvp_ship_limitation_columns> {
    bool IsShipAvailable(const ShipItemData& ship) const;
};
