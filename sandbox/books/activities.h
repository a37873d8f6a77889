// A player's activities, from announcement to end.
#pragma once

#include <vector>

#include "protocol/activity/activity_data.pb.h"
#include "sandbox/date.h"

namespace sandbox {

struct Player;

// Returns all activities of the player, including announced ones that have not begun.
google::protobuf::RepeatedPtrField<protocol::ActivityInfo>& ActivitiesOf(Player& player);

// Returns the activities of a type that were open at `time` and have not ended since.
std::vector<protocol::ActivityInfo*> RunningActivities(Player& player, protocol::ActivityType type,
                                                       uint32_t time = NowInSeconds());

// Returns an activity whose rewards can be taken: it has started and not ended. Refuses others.
protocol::ActivityInfo& ActivityOrRefuse(Player& player, uint32_t id);

// Returns whether the player has the activity, and its current round had already begun at that time.
bool StillRuns(const Player& player, uint32_t id, uint32_t time);

// Reported to listeners (see deeds.h) when a player gets or loses an activity.
struct GotActivity {
    protocol::ActivityType type;
    protocol::ActivityInfo& activity;
};
struct LostActivity {  // ended activity; the listener for its type mails the unclaimed rewards
    protocol::ActivityType type;
    const protocol::ActivityInfo& activity;
};

}  // namespace sandbox
