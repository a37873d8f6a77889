// Reported (see books/deeds.h) when a player earns points for events and the ship road (see ship_road.cpp).
#pragma once

#include "protocol/activity/activity_types.pb.h"

namespace sandbox {

struct EarnedEventPoints {
    protocol::ActivityShipRoadAwadPointType way;
    int64_t inEvents;   // points for the event that counts this kind of action
    int64_t onTheRoad;  // points for ship roads that count this kind of action
};

}  // namespace sandbox
