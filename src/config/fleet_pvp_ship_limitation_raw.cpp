#include "config/fleet_pvp_ship_limitation_raw.h"

#include "config/ship_limitation.h"
#include "items/ship_item_data.h"

bool fleet_pvp_ship_limitation_raw::IsShipAvailable(const ShipItemData& ship) const {
    return AdmitsShip(*this, *ship.ShipInfoRaw());
}
