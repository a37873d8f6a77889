// What the player's raids need.
#include "protocol/raid/raid.pb.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

void LoadRaidInfo(Player&, const protocol::LoadPvpInfoReqMsg&, protocol::LoadPvpInfoAckMsg& answer) {
    answer.mutable_pvp_info();
    answer.set_season(1);
}

GATHERED(Handlers& handlers) { handlers.Add(LoadRaidInfo); }

}  // namespace
}  // namespace sandbox
