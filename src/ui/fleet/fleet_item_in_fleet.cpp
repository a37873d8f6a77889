/*
 * Fills a row of the fleet list through FillFleetColumns, giving the battle cups as shortened
 * text.
 */
#include "ui/fleet/fleet_item_in_fleet.h"

#include "config/localized_units.h"
#include "ui/fleet/fleet_item.h"

namespace lobby {

void UI_FleetItem_InFleet::SetFleetInfo(const protocol::FleetInfo& fleet) {
    FillFleetColumns(*this, fleet, ShortAmount(fleet.fleet_battle_cup()));
}

}  // namespace lobby
