#include "ui/fleet/fleet_item_in_fleet.h"

#include "ui/common/short_texts.h"
#include "ui/fleet/fleet_item.h"

namespace lobby {

// Members compare the cups of the sieges.
void UI_FleetItem_InFleet::SetFleetInfo(const protocol::FleetInfo& fleet) {
    FillFleetColumns(*this, fleet, ShortAmount(fleet.fleet_battle_cup()));
}

}  // namespace lobby
