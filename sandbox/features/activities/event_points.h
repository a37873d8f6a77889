// Reported (see books/deeds.h) when a player earns points for events and the ship road (see ship_road.cpp).
#pragma once

#include "protocol/activity/activity_types.pb.h"

namespace sandbox {

struct EarnedEventPoints {
    protocol::ActivityShipRoadAwadPointType way;
    int64_t inEvents;
    int64_t onTheRoad;
};

}  // namespace sandbox
