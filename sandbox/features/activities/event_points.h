// Points that deeds earn in events. The points events and the ship road listen only to this deed.
#pragma once

#include "protocol/activity/activity_types.pb.h"

namespace sandbox {

struct EarnedEventPoints {  // a deed
    protocol::ActivityShipRoadAwadPointType way;
    int64_t inEvents;   // for the points event of this way
    int64_t onTheRoad;  // for ship roads that include this way in their targets
};

}  // namespace sandbox
