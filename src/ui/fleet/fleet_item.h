// A row in a list of fleets. Its name opens what is known of the fleet.
#pragma once

#include "protocol/fleet/fleet.pb.h"
#include "ui/lobby/UI_FleetItem_Layout.h"

namespace lobby {

class UI_FleetItem : public UI_FleetItem_Layout {
public:
    // With what the player can do now, in the last column.
    void SetFleetInfo(const protocol::FleetInfo& fleet);
};

}  // namespace lobby
