// Rankings of tournaments. The rivals are predefined players, whose scores grow with time.
#include "rules/tournament_groups.h"
#include "sandbox/books/activities.h"
#include "sandbox/features/tournaments/tournaments.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

using Config = protocol::TournamentActivityInfoConfig;
using Group = protocol::TournamentActivityInfoGroupRaw;

constexpr int kPlacesOfGlobalRanking = 100;
// A rival's score moves only once per full step of elapsed time, and ScoreOfRival rounds it down
// to a multiple of kPointsOfStep.
constexpr int64_t kSecondsOfStep = 1800, kPointsOfStep = 5;

// Ranking asks for this record on every player it visits, so the default pace of 0 is what marks a
// player as no rival.
struct TournamentRival {
    static constexpr char kName[] = "tournament_rival";
    int pace = 0;  // average final score, in percent of the points needed for the highest reward
    bool isRookie = false;
    FIELDS(pace, isRookie)
};

// Both ends of a level range are inclusive, and the first fitting group wins. A level outside all
// ranges falls back to the first group, so the config must have at least one, which FindTournament
// ensures. The result points into `config` and must not outlive it.
const Group& GroupOfLevel(const Config& config, int level) {
    for (const Group& group : config.group_infos())
        if (static_cast<int>(group.player_lv_min()) <= level && level <= static_cast<int>(group.player_lv_max()))
            return group;
    return config.group_infos(0);
}

// Example: with a highest reward at 2000 points, pace 90, luck 110 and 25 of 48 steps elapsed, the
// share is 0.99 * 25 / 48 = 0.5156. That gives 1031 points, rounded down to 1030.
int ScoreOfRival(Player& rival, const Tournament& tournament, const Group& group) {
    const int pace = rival.Record<TournamentRival>().pace;
    uint32_t most = 0;
    for (const auto& reward : group.points_rewards()) most = std::max(most, reward.need_points());
    const int64_t start = tournament.head.start_time();
    const int64_t during = tournament.IsForRookies() ? tournament.head.close_time() - start : group.during();
    // The clamp keeps the score at 0 before the start and freezes it at its final value after the
    // end.
    const int64_t elapsed = std::clamp<int64_t>(NowInSeconds() - start, 0, during);
    // The seed depends on the rival and the start time, not on the moment of the call, so a rival
    // keeps the same luck through one tournament while the luck differs between rivals.
    Dice luck{rival.Id() * tournament.head.start_time()};
    // Pace and luck are both percentages, hence the division by 10'000. The steps are divided as
    // integers on purpose, so that scores grow in jumps. The lower bound of 1 prevents a division
    // by zero when the tournament is shorter than one step.
    const double share = pace * luck.Between(80, 120) / 10'000.0 * static_cast<double>(elapsed / kSecondsOfStep) /
                         static_cast<double>(std::max<int64_t>(during / kSecondsOfStep, 1));
    return static_cast<int>(static_cast<int64_t>(most * share) / kPointsOfStep * kPointsOfStep);
}

// If the group is null, ranks all players.
protocol::TourRankInfo Ranking(Player& player, const Tournament& tournament, const Group* group) {
    protocol::TourRankInfo ranking;
    const auto add = [&](Player& other, int score) {
        if (score <= 0) return;
        auto& entry = *ranking.add_rank();
        entry.set_id(other.Id());
        entry.set_name(other.Role().name());
        entry.set_score(score);
    };
    for (Player* other : player.world.Players()) {
        const TournamentRival& rival = other->Record<TournamentRival>();
        // The player's own score comes from their standing, without a check of the group. Other
        // players appear only as rivals, whose scores are computed anew on each call.
        if (other == &player) {
            add(player, StandingIn(player, tournament).score);
        } else if (rival.pace > 0 && rival.isRookie == tournament.IsForRookies()) {
            // A rival has no stored group here: it follows from their current level, even in the
            // global ranking, because the group decides the rival's highest reward and duration.
            const Group& own = GroupOfLevel(tournament.config, other->Level());
            if (!group || group->group_id() == own.group_id()) add(*other, ScoreOfRival(*other, tournament, own));
        }
    }
    // The sort is stable, so players with equal scores keep the order of world.Players().
    std::stable_sort(ranking.mutable_rank()->begin(), ranking.mutable_rank()->end(),
                     [](const auto& left, const auto& right) { return left.score() > right.score(); });
    // Must follow the sorting, so that the lowest scores are cut. It applies to group rankings
    // too, and a player who is cut gets place 0 from PlaceOf.
    if (ranking.rank_size() > kPlacesOfGlobalRanking)
        ranking.mutable_rank()->DeleteSubrange(kPlacesOfGlobalRanking, ranking.rank_size() - kPlacesOfGlobalRanking);
    return ranking;
}

// Assigns the player to a group by their level at the tournament's announcement.
void JoinGroup(Player& player, const GotActivity& got) {
    const auto tournament = FindTournament(got.activity.activity_head());
    if (!tournament) return;
    const Group& group = GroupOfLevel(tournament->config, player.Level());
    auto& standings = player.Record<TourStandings>().all;
    // Removing an old standing with this id makes a repeated announcement start again with no
    // score and no taken rewards, and keeps ids unique for StandingIn.
    std::erase_if(standings, [&](const TourStanding& old) { return old.id == tournament->head.activity_id(); });
    standings.push_back({.id = tournament->head.activity_id(), .group = static_cast<int>(group.group_id())});
    // Groups can last for different times, so the end for this player's group is written into the
    // activity itself. `tournament` holds a copy of the head and keeps the old value.
    if (!tournament->IsForRookies())
        got.activity.mutable_activity_head()->set_close_time(tournament->head.start_time() + group.during());
}

void SetStoredRival(Player& player, const StoredRow& row) {
    player.Record<TournamentRival>() = {row.Number("pace"), row.Number("rookie") != 0};
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(JoinGroup);
    handlers.AddStoredRows("tournaments", SetStoredRival);
}

}  // namespace

int64_t Tournament::GlobalCloseTime() const { return head.start_time() + GetGlobalDurationTime(config); }

// Also returns nothing if the config is missing or has no groups, which lets the other functions
// use the first group without checking. The result holds a copy of `head`, so later changes to the
// activity do not reach it.
std::optional<Tournament> FindTournament(const protocol::ActivityHead& head) {
    const PlannedActivity* plan = Published().Find(head.activity_id());
    if (!plan || (plan->type != protocol::AtTournaments && plan->type != protocol::AtRooikeTournaments)) return {};
    auto config = Published().Activity<protocol::NormalTournamentActivityInfoConfigs>(head.activity_id());
    if (!config || config->group_infos().empty()) return {};
    return Tournament{head, std::move(*config)};
}

// Creates an empty standing if there is none. This can move the vector's elements, so do not keep
// the reference while asking for the standing in another tournament.
TourStanding& StandingIn(Player& player, const Tournament& tournament) {
    auto& all = player.Record<TourStandings>().all;
    const auto found = std::ranges::find(all, tournament.head.activity_id(), &TourStanding::id);
    return found == all.end() ? all.emplace_back(TourStanding{.id = tournament.head.activity_id()}) : *found;
}

// Prefers the group stored by JoinGroup, so that gaining levels during the tournament does not
// change the rivals or rewards. The current level only decides if the config has no group with the
// stored id. The result points into `tournament.config`.
const Group& GroupOf(Player& player, const Tournament& tournament) {
    const Group* group = GetActivityInfoGroupRaw(tournament.config, StandingIn(player, tournament).group);
    return group ? *group : GroupOfLevel(tournament.config, player.Level());
}

protocol::TourRankInfo GroupRanking(Player& player, const Tournament& tournament) {
    return Ranking(player, tournament, &GroupOf(player, tournament));
}

protocol::TourRankInfo GlobalRanking(Player& player, const Tournament& tournament) {
    return Ranking(player, tournament, nullptr);
}

// Counts entries, so the ranking must already be sorted, and two players with equal scores get
// different places, such as 1 and 2.
int PlaceOf(const Player& player, const protocol::TourRankInfo& ranking) {
    const auto found = std::ranges::find(ranking.rank(), player.Id(), &protocol::TourRankInfo::Rank::id);
    return found == ranking.rank().end() ? 0 : static_cast<int>(found - ranking.rank().begin()) + 1;
}

}  // namespace sandbox
