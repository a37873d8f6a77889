// Opens the window that shows a fleet, usually another than the player's.
#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"

Task<> ViewFleet(protocol::FleetInfo fleet);

// A list's record lacks some of what a fleet's own window shows: this asks for it. Gives nothing when the server
// refuses.
Task<std::optional<protocol::FleetInfo>> WithDetails(protocol::FleetInfo fleet);
