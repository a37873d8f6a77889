// The player's activities.
#include "protocol/activity/activity_data.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void ReloadActivities(Player& player, const protocol::ReloadActivityDataReqMsg&,
                      protocol::ReloadActivityDataAckMsg& answer) {
    const auto& activities = player.data.player_assets().activity_infos();
    answer.set_ver(activities.cfg_ver());
    *answer.mutable_activity_assets() = activities;
}

GATHERED(Handlers& handlers) { handlers.Add(ReloadActivities); }

}  // namespace
}  // namespace sandbox
