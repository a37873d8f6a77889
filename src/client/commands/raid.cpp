// Commands that let the first player attack the second:
//
//     let vask raid admiral and win
//     let ysolde raid admiral and lose
#include "sandbox/features/raid/raid.h"

#include "client/commands/other_players.h"
#include "client/script/command.h"

namespace {

void LetPlayerRaid(const Arguments& say, bool wins) {
    sandbox::Player& defender = WithPlayer(say.Text(1), [](sandbox::Player&) {});
    WithPlayer(say.Text(0), [&](sandbox::Player& attacker) { sandbox::LetRaid(attacker, defender, wins); });
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("let PLAYER raid PLAYER and win", [](const Arguments& say) { LetPlayerRaid(say, true); });
    commands.Add("let PLAYER raid PLAYER and lose", [](const Arguments& say) { LetPlayerRaid(say, false); });
}
