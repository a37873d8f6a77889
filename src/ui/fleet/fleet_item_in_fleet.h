// A row in the list of fleets that players see if they are in a fleet.
#pragma once

#include "protocol/fleet/fleet.pb.h"
#include "ui/lobby/UI_FleetItem_InFleet_Layout.h"

namespace lobby {

class UI_FleetItem_InFleet : public UI_FleetItem_InFleet_Layout {
public:
    void SetFleetInfo(const protocol::FleetInfo& fleet);
};

}  // namespace lobby
