// The deed (see books/deeds.h) of earning points for events. The points events and the ship road listen only to it.
#pragma once

#include "protocol/activity/activity_types.pb.h"

namespace sandbox {

struct EarnedEventPoints {  // a deed (see books/deeds.h)
    protocol::ActivityShipRoadAwadPointType way;
    int64_t inEvents;   // points for the event with this way to earn them
    int64_t onTheRoad;  // points for ship roads that include this way in their targets
};

}  // namespace sandbox
