// Asking to become a member, from a list or from what a fleet shows of itself.
#pragma once

#include "protocol/fleet/fleet.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "services/session_service.h"

// A direct join, or an application where the fleet wants one: then the answer is RcFleetApplyOk. The player is told of
// a refusal, which gives nothing. Who becomes a member hears so by the server's notice.
Reply<protocol::JoinFleetAckMsg> JoinFleet(int fleetId, std::string message);

// Has him write the application first.
void WriteApplication(int fleetId);
