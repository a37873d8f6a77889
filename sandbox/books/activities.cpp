/*
 * Searches the list of activities stored with the player. Start times are inclusive, close and end
 * times exclusive. RunningActivities and ActivityOrRefuse give access to the stored messages
 * themselves, so changes through them change the player's data.
 */
#include "sandbox/books/activities.h"

#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {

google::protobuf::RepeatedPtrField<protocol::ActivityInfo>& ActivitiesOf(Player& player) {
    return *player.Assets().mutable_activity_infos()->mutable_activity_infos();
}

std::vector<protocol::ActivityInfo*> RunningActivities(Player& player, protocol::ActivityType type, uint32_t time) {
    std::vector<protocol::ActivityInfo*> running;
    for (auto& activity : ActivitiesOf(player)) {
        const auto& head = activity.activity_head();
        const PlannedActivity* plan = Published().Find(head.activity_id());
        // With start 100, close 200 and end 300, a `time` of 150 still counts when it is now 250,
        // but no longer at 300.
        const bool wasOpen = head.start_time() <= time && time < head.close_time();
        if (plan && plan->type == type && wasOpen && NowInSeconds() < head.end_time()) running.push_back(&activity);
    }
    return running;
}

protocol::ActivityInfo& ActivityOrRefuse(Player& player, uint32_t id) {
    for (auto& activity : ActivitiesOf(player)) {
        const auto& head = activity.activity_head();
        if (head.activity_id() != id) continue;
        if (NowInSeconds() < head.start_time()) Refuse(protocol::RcActivityNotOpen, "activity {} has not begun", id);
        if (NowInSeconds() >= head.end_time()) Refuse(protocol::RcActivityExpired, "activity {} is over", id);
        return activity;
    }
    // Refuse does not return, so no return statement follows.
    Refuse(protocol::RcActivityData, "the player has no activity {}", id);
}

// Compares only the start, so a closed activity counts while it is in the list.
bool StillRuns(const Player& player, uint32_t id, uint32_t time) {
    return std::ranges::any_of(
        player.data.player_assets().activity_infos().activity_infos(), [=](const auto& activity) {
            return activity.activity_head().activity_id() == id && activity.activity_head().start_time() <= time;
        });
}

}  // namespace sandbox
