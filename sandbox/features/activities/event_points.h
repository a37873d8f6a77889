// Points that a player action earns for events, such as a ship road. Listeners add them to the running events.
#pragma once

#include "protocol/activity/activity_types.pb.h"

namespace sandbox {

struct EarnedEventPoints {
    protocol::ActivityShipRoadAwadPointType way;
    int64_t inEvents;
    int64_t onTheRoad;
};

}  // namespace sandbox
