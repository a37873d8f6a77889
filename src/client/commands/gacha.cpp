// Commands that simulate many summons:
//
//     let summoner summon 39 times without ship 105     in the running event of type AtColorGacha
//     let summoner summon 19 times for the bonus ship   in the running event that has one
//     let summoner earn 240 exchange points             in the running event of type AtGoldGacha
#include "client/commands/other_players.h"
#include "client/script/command.h"
#include "protocol/activity/activity.pb.h"
#include "sandbox/books/activities.h"

namespace {

template <class Change>
void ChangeRunningActivity(const std::string& account, protocol::ActivityType type, Change change) {
    WithPlayer(account, [&](sandbox::Player& player) {
        protocol::ActivityInfo& activity = *sandbox::RunningActivities(player, type).at(0);
        change(*activity.mutable_activity_body());
        protocol::UpdateActivityNtfMsg news;
        *news.add_activitys() = activity;
        player.Send(news);
    });
}

void LetSummonInVain(const Arguments& say) {
    ChangeRunningActivity(say.Text(0), protocol::AtColorGacha, [&](protocol::ActivityBody& body) {
        body.clear_activity_color_gacha();
        auto& counter = *body.mutable_activity_color_gacha()->add_ship_certain_infos();
        counter.set_gacha_cnt(say.Whole(1));
        counter.set_ship_id(say.Whole(2));
    });
}

void LetSummonForBonusShip(const Arguments& say) {
    ChangeRunningActivity(say.Text(0), protocol::AtGachaExtraShip, [&](protocol::ActivityBody& body) {
        body.mutable_activity_gacha_extra_ship()->set_draw_times(say.Whole(1));
    });
}

void LetEarnExchangePoints(const Arguments& say) {
    ChangeRunningActivity(say.Text(0), protocol::AtGoldGacha, [&](protocol::ActivityBody& body) {
        body.mutable_activity_gold_gacha()->set_gain_points(body.activity_gold_gacha().gain_points() + say.Whole(1));
    });
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("let PLAYER summon COUNT times without ship KIND", LetSummonInVain);
    commands.Add("let PLAYER summon COUNT times for the bonus ship", LetSummonForBonusShip);
    commands.Add("let PLAYER earn COUNT exchange points", LetEarnExchangePoints);
}
