// Commands for crews and items that players could otherwise only get by long fighting:
//
//     let admiral get 5 of item 6011          like any reward
//     let admiral hoard 500 of crew 11011     even if the bag is full; visible after a restart
//     let admiral fail 2 times at each level  when next raising crews; the client learns it at the next login
#include "sandbox/books/crews.h"

#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "config/crews_info_raw.h"

namespace {

void LetGetItems(const Arguments& say) {
    WithPlayer(say.Text(0), [&](sandbox::Player& player) {
        sandbox::Grant(player, {{say.Whole(2), say.Whole(1)}}, protocol::IcsGm);
    });
}

void LetHoardCrews(const Arguments& say) {
    const crews_info_raw& kind = Need(crews_info_raw::GetData(say.Whole(2)), "such crew");
    WithPlayer(say.Text(0), [&](sandbox::Player& player) {
        for (int i = 0; i < say.Whole(1); ++i)
            *player.Assets().mutable_crews()->add_crews() = sandbox::NewCrew(player, kind);
    });
}

void LetAttemptsFail(const Arguments& say) {
    WithPlayer(say.Text(0), [&](sandbox::Player& player) {
        for (auto& failures : *player.Assets().mutable_crews()->mutable_fail_infos())
            failures.set_left_fail_times(say.Whole(1));
    });
}

GATHERED(ScriptCommands& commands) {
    commands.Add("let PLAYER get COUNT of item ID", LetGetItems);
    commands.Add("let PLAYER hoard COUNT of crew ID", LetHoardCrews);
    commands.Add("let PLAYER fail COUNT times at each level", LetAttemptsFail);
}

}  // namespace
