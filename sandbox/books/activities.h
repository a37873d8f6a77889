// A player's activities, each from the day of its announcement until its end.
#pragma once

#include <vector>

#include "protocol/activity/activity_data.pb.h"
#include "sandbox/date.h"

namespace sandbox {

struct Player;

// All activities of the player, running or only announced.
google::protobuf::RepeatedPtrField<protocol::ActivityInfo>& ActivitiesOf(Player& player);

// Activities of a type that have started and are not closed, so that current deeds count for them. A deed that began
// earlier counts for those that ran at that time, until their end.
std::vector<protocol::ActivityInfo*> RunningActivities(Player& player, protocol::ActivityType type,
                                                       uint32_t time = NowInSeconds());

// Returns an activity that has started and not ended, so its rewards can be taken. Refuses others.
protocol::ActivityInfo& ActivityOrRefuse(Player& player, uint32_t id);

// Whether the activity's round at that time is still running.
bool StillRuns(const Player& player, uint32_t id, uint32_t time);

// Deeds, for the feature that handles the activity's type.
struct GotActivity {  // the feature fills in the activity's body
    protocol::ActivityType type;
    protocol::ActivityInfo& activity;
};
struct LostActivity {  // the feature mails the rewards that were not taken
    protocol::ActivityType type;
    const protocol::ActivityInfo& activity;
};

}  // namespace sandbox
