// Commands for gains that players would otherwise get in battles:
//
//     let brannock gain 3000 experience
#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "sandbox/books/level.h"

namespace {

void LetGainExperience(const Arguments& say) {
    sandbox::Sandbox& servers = Need(Game::Current(), "game").Sandbox();
    servers.Do([&] { sandbox::AddExperience(Need(servers.FindPlayer(say.Text(0)), "such player"), say.Whole(1)); });
}

}  // namespace

GATHERED(ScriptCommands& commands) { commands.Add("let PLAYER gain COUNT experience", LetGainExperience); }
