// A player action that earns points for events and ship roads. It is reported to listeners (see books/deeds.h).
#pragma once

#include "protocol/activity/activity_types.pb.h"

namespace sandbox {

struct EarnedEventPoints {
    protocol::ActivityShipRoadAwadPointType way;
    int64_t inEvents;
    int64_t onTheRoad;
};

}  // namespace sandbox
