// Opens the window with a fleet's details, usually for other fleets.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"

Task<> ViewFleet(protocol::FleetInfo fleet);

// Requests the details that are missing in the records of lists. Returns nothing if the server refuses.
Task<std::optional<protocol::FleetInfo>> WithDetails(protocol::FleetInfo fleet);
