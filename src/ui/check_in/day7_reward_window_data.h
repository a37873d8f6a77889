// Data for opening the window of the daily login rewards.
#pragma once

#include "protocol/activity/activity_types.pb.h"

struct Day7RewardWindowData {
    protocol::ActivityType Type;  // AtLogin for a new player's seven days, or AtNewLogin
};
