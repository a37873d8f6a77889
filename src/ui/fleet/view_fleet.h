#pragma once

#include "base/task.h"
#include "protocol/fleet/fleet.pb.h"

Task<> ViewFleet(protocol::FleetInfo fleet);

// Loads the details that are missing in lists. Returns std::nullopt after an error.
Task<std::optional<protocol::FleetInfo>> WithDetails(protocol::FleetInfo fleet);
