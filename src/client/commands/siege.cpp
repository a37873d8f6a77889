// Commands for other members of the fleet in a siege:
//
//     let kestrel lock slot 0 of tower 3        as when setting a team there; for three minutes at most
#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"

namespace {

void LetLockSlot(const Arguments& say) {
    protocol::LockFleetBattleRouteSlotReqMsg request;
    request.set_slot(static_cast<uint32_t>(say.Whole(1)));
    request.set_route_cfg_id(static_cast<uint32_t>(say.Whole(2)));
    request.set_is_lock(true);
    LetPlayerAsk(say.Text(0), request);
}

}  // namespace

GATHERED(ScriptCommands& commands) { commands.Add("let PLAYER lock slot SLOT of tower ID", LetLockSlot); }
