// An unclaimed award of the fleet boss.
#pragma once

#include "protocol/fleet/fleet_boss_data.pb.h"

struct HeldFleetBossAward {
    protocol::FleetBossAward record;
    bool IsPendingClaiming = false;
};
