#pragma once

#include "protocol/activity/activity_types.pb.h"

struct Day7RewardWindowData {
    protocol::ActivityType Type;  // AtLogin: gifts for new players; AtNewLogin: gifts during an event
};
