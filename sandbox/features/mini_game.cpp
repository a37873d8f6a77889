// The player's way through the mini-games.
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

// TODO(UIMiniGameMapWindow): he stands at the first level, and the levels are finished and paid here.
void TellMiniGames(Player&, protocol::PlayerLoginAckMsg& answer) {
    answer.mutable_player_assets()->mutable_mini_game_info();
}

GATHERED(Handlers& handlers) { handlers.onLogin.Add(TellMiniGames); }

}  // namespace
}  // namespace sandbox
