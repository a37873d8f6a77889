// Commands that change the cards of other players:
//
//     let brannock take the name "Old Salt"
#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "protocol/player/role.pb.h"

namespace {

void LetTakeName(const Arguments& say) {
    protocol::RoleRenameReqMsg request;
    request.set_name(say.Text(1));
    if (LetPlayerAsk(say.Text(0), request).Role().name() != request.name())
        throw std::runtime_error("the sandbox has refused it; the log tells why");
}

}  // namespace

GATHERED(ScriptCommands& commands) { commands.Add("let PLAYER take the name TEXT", LetTakeName); }
