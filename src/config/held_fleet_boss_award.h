// An award of the fleet boss that the player has not claimed yet.
#pragma once

#include "protocol/fleet/fleet_boss_data.pb.h"

struct HeldFleetBossAward {
    protocol::FleetBossAward record;
    bool IsPendingClaiming = false;  // asked for, and no newer list of awards has arrived
};
