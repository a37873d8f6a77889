// What the player's raids need.
#include "protocol/raid/raid.pb.h"
#include "sandbox/requests.h"

namespace sandbox {

void AddRaid(Requests& requests) {
    requests.Add<protocol::LoadPvpInfoReqMsg>([](Player& player, const protocol::LoadPvpInfoReqMsg&) {
        protocol::LoadPvpInfoAckMsg answer;
        answer.mutable_pvp_info();
        answer.set_season(1);
        player.Send(answer);
    });
}

}  // namespace sandbox
