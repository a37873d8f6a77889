#pragma once

#include "protocol/activity/activity_types.pb.h"

struct Day7RewardWindowData {
    protocol::ActivityType Type;  // AtLogin for new players, AtNewLogin for an event
};
