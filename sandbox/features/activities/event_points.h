// What deeds bring in events. The points events and the ship road hear this alone.
#pragma once

#include "protocol/activity/activity_types.pb.h"

namespace sandbox {

struct EarnedEventPoints {  // a deed
    protocol::ActivityShipRoadAwadPointType way;
    int64_t inEvents;   // in the points event of this way
    int64_t onTheRoad;  // on a ship road that has it among its targets
};

}  // namespace sandbox
