// The player's activities.
#include "protocol/activity/activity_data.pb.h"
#include "sandbox/requests.h"

namespace sandbox {

void AddActivities(Requests& requests) {
    requests.Add<protocol::ReloadActivityDataReqMsg>([](Player& player, const protocol::ReloadActivityDataReqMsg&) {
        protocol::ReloadActivityDataAckMsg answer;
        answer.set_ver(player.data.player_assets().activity_infos().cfg_ver());
        *answer.mutable_activity_assets() = player.data.player_assets().activity_infos();
        player.Send(answer);
    });
}

}  // namespace sandbox
