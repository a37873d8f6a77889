// A tutorial that the server opens to a player, and a story that no button leads to:
//
//     open tutorial 900 to admiral
//     start tutorial 900
//     play story Homecoming
#include "sandbox/features/tutorial.h"
#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "ui/story/story_info_window.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

void OpenTutorialTo(const Arguments& say) {
    sandbox::Sandbox& servers = Need(Game::Current(), "game").Sandbox();
    servers.Do([&] { sandbox::OpenTutorial(Need(servers.FindPlayer(say.Text(1)), "such player"), say.Whole(0)); });
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("open tutorial NUMBER to PLAYER", OpenTutorialTo);
    commands.Add("start tutorial NUMBER", [](const Arguments& say) {
        if (!TutorialManager::Instance().TryStartTutorial(say.Whole(0))) throw std::runtime_error("it cannot start");
    });
    commands.Add("play story NAME", [](const Arguments& say) { UIStoryInfoWindow::ShowDialog(say.Text(0), {}); });
}
