// Gives players the activities that the operators have planned, and removes them at their end.
#include "sandbox/books/activities.h"

#include "base/entries.h"
#include "protocol/activity/activity.pb.h"
#include "protocol/player/client_info.pb.h"
#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

uint32_t IdOfActivity(const protocol::ActivityInfo& activity) { return activity.activity_head().activity_id(); }

void DropUnplannedActivities(Player& player) {
    EraseEntriesIf(ActivitiesOf(player),
                   [](const auto& activity) { return !Published().Find(IdOfActivity(activity)); });
}

void FollowPlan(Player& player, const PlannedActivity& plan, protocol::UpdateActivityNtfMsg& news) {
    auto& list = ActivitiesOf(player);
    if (const auto own = std::ranges::find(list, plan.id, IdOfActivity); own != list.end()) {
        if (NowInSeconds() < own->activity_head().end_time()) return;
        const protocol::ActivityInfo ended = *own;
        list.erase(own);
        Did(player, LostActivity{plan.type, ended});
    }
    const auto [noticeTime, head] = plan.CurrentRound(player.data.create_time());
    if (NowInSeconds() < noticeTime || NowInSeconds() >= head.close_time()) return;
    protocol::ActivityInfo& activity = *list.Add();
    *activity.mutable_activity_head() = head;
    Did(player, GotActivity{plan.type, activity});
    *news.add_activitys() = activity;
}

void UpdateActivities(Player& player) {
    const uint32_t version = Published().kinds.at("activity").version;
    if (auto& state = *player.Assets().mutable_activity_infos(); state.cfg_ver() != version) {
        state.set_cfg_ver(version);
        protocol::SundryVerUpdateNtfMsg notice;
        notice.set_cmd_type(protocol::MsctActivityUpdate);
        notice.set_ver(version);
        player.Send(notice);
    }
    protocol::UpdateActivityNtfMsg news;
    for (const PlannedActivity& plan : Published().activities) FollowPlan(player, plan, news);
    if (news.activitys_size() > 0) player.Send(news);
}

// Ends activities that begin in the future because the device's clock was ahead. Otherwise, the player could not get
// the current ones.
void EndRoundsToCome(Player& player) {
    player.data.set_create_time(std::min(player.data.create_time(), NowInSeconds()));
    for (protocol::ActivityInfo& activity : ActivitiesOf(player))
        if (protocol::ActivityHead& head = *activity.mutable_activity_head(); head.start_time() > NowInSeconds())
            head.set_end_time(NowInSeconds());
}

void ReloadActivities(Player& player, const protocol::ReloadActivityDataReqMsg&,
                      protocol::ReloadActivityDataAckMsg& answer) {
    const auto& activities = player.data.player_assets().activity_infos();
    answer.set_ver(activities.cfg_ver());
    *answer.mutable_activity_assets() = activities;
}

// Moves a predefined player's registration back by the days in players.csv. Some activities only open a number of days
// after the registration.
void SetStoredAge(Player& player, const StoredRow& row) {
    player.data.set_create_time(player.data.create_time() - row.Number("days") * kSecondsOfDay);
}

GATHERED(Handlers& handlers) {
    handlers.AddStoredRows("players", SetStoredAge);
    handlers.Add(ReloadActivities);
    handlers.onLoad.Add(DropUnplannedActivities);
    handlers.onTime.Add(UpdateActivities);
    handlers.onClockBack.Add(EndRoundsToCome);
}

}  // namespace
}  // namespace sandbox
