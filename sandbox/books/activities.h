// The activities that a player has: each from the day on which it is announced until its end.
#pragma once

#include <vector>

#include "protocol/activity/activity_data.pb.h"
#include "sandbox/date.h"

namespace sandbox {

struct Player;

// All that he has, running or only announced.
google::protobuf::RepeatedPtrField<protocol::ActivityInfo>& ActivitiesOf(Player& player);

// Those of a type that have started and are not closed: what he does now counts for them. What he has begun at an
// earlier time counts for those that ran then, until their end.
std::vector<protocol::ActivityInfo*> RunningActivities(Player& player, protocol::ActivityType type,
                                                       uint32_t time = NowInSeconds());

// One that has started and not ended: its rewards can be taken.
protocol::ActivityInfo& ActivityOrRefuse(Player& player, uint32_t id);

// Whether its round of this time still does.
bool StillRuns(const Player& player, uint32_t id, uint32_t time);

// Deeds, for the feature of the activity's type.
struct GotActivity {  // it gives the activity its body
    protocol::ActivityType type;
    protocol::ActivityInfo& activity;
};
struct LostActivity {  // it mails what he has not taken
    protocol::ActivityType type;
    const protocol::ActivityInfo& activity;
};

}  // namespace sandbox
