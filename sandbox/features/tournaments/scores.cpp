/*
 * Turns finished battles and improved or new ships into tournament points, and tells the client
 * about them. Each listener looks up the points in a config table and passes them with a kind of
 * tournament to Score, which adds them to the standings in matching running tournaments. The
 * standings are shared with the rankings and rewards. NoteTurns has to store the number of turns
 * before ScoreSpecialAction reads it. TellScores compares each score with the last one told and
 * sends the changes, directly after a won battle and otherwise from the time hook.
 */
#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/ship_info_raw.h"
#include "config/special_action_level_raw.h"
#include "config/tournament_points_gain_ship_raw.h"
#include "config/tournament_points_novice_raw.h"
#include "config/tournament_points_raid_raw.h"
#include "config/tournament_points_ship_train_raw.h"
#include "config/tournament_turn_attack_raw.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/deeds.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/hangar/deeds.h"
#include "sandbox/features/raid/raid.h"
#include "sandbox/features/tournaments/tournaments.h"

namespace sandbox {
namespace {

// The values must match the table's type column. kForRaids is 2 only because it follows
// kForCampaign, so do not reorder the names or insert one between them.
enum NovicePoints { kForCampaign = 1, kForRaids };  // the types in the table tournament_points_novice

// Adds points to the running tournaments of this kind. `action` is the id of the special action that gave them, or 0:
// some tournaments only count one action. Rookies only score in the rookies' tournaments.
void Score(Player& player, protocol::TourType kind, int points, int action = 0) {
    // PointsOfFirst returns 0 if no row fits, so callers can pass its result on unchecked.
    if (points <= 0) return;
    const auto rookies = RunningActivities(player, protocol::AtRooikeTournaments);
    const auto others = RunningActivities(player, protocol::AtTournaments);
    // While a rookies' tournament runs, the others are not even looked at: raid points of the kind
    // TourType_Raid cannot reach them then.
    for (const protocol::ActivityInfo* activity : rookies.empty() ? others : rookies) {
        const auto tournament = FindTournament(activity->activity_head());
        if (!tournament || static_cast<int>(tournament->config.sub_type()) != kind) continue;
        const auto only = static_cast<int>(tournament->config.special_action_id());
        // Example: a tournament limited to action 7 counts points from action 7 and points without
        // an action, but not those from action 9.
        if (action == 0 || only == 0 || only == action) StandingIn(player, *tournament).score += points;
    }
}

// The first fitting row wins, so the order of the table matters: a general row placed before a
// specific one hides it. The type_identity makes callers name Row instead of having it deduced
// from the member pointer.
template <class Row, class Fits>
int PointsOfFirst(std::type_identity_t<int Row::*> points, Fits fits) {
    const Row* row = Row::GetFirstDataIf(fits);
    return row ? row->*points : 0;
}

// --- Battles

void NoteTurns(Player& player, const ReportedBattle& battle) {
    // Overwritten by each reported battle, whether won or lost.
    player.Record<TourStandings>().lastTurns = static_cast<int>(battle.statistics.battle_round());
}

void ScoreRaid(Player& player) {
    const auto* rank = raid_rank_info_raw::GetDataByCupScore(player.Record<RaidStanding>().info.cup());
    if (!rank) return;
    if (const auto* row = tournament_points_raid_raw::GetData(rank->id))
        Score(player, protocol::TourType_Raid, row->point);
    // The points for rookies come from a different table. Offering both kinds is fine, because
    // Score only adds points to tournaments of the given kind.
    Score(player, protocol::TourType_Rookie,
          PointsOfFirst<tournament_points_novice_raw>(&tournament_points_novice_raw::point, [&](const auto& row) {
              // A raid_rank_id of 0 fits every rank.
              return row.type == kForRaids && (row.raid_rank_id == 0 || row.raid_rank_id == rank->id);
          }));
}

void ScoreCampaignLevel(Player& player, int levelId) {
    const auto& level = RowOrRefuse<campaign_level_raw>(levelId);
    // A 0 in a column fits everything: a row with campaign 3, hard 0 and level 0 applies to all
    // levels of campaign 3.
    const auto* row = tournament_points_novice_raw::GetFirstDataIf([&](const auto& points) {
        return points.type == kForCampaign && (points.campaign_id == 0 || points.campaign_id == level.campaign) &&
               (points.hard == 0 || points.hard == level.hard) && (points.level == 0 || points.level == level.level);
    });
    // Compares addresses, not contents, so both lookups must return rows of the same table. The
    // last level of a campaign gives the boss points.
    const bool isLast = campaign_level_raw::GetLevels(level.campaign, level.hard).back() == &level;
    if (row) Score(player, protocol::TourType_Rookie, isLast ? row->point_boss_level : row->point);
}

void ScoreSpecialAction(Player& player, int levelId) {
    const auto& level = RowOrRefuse<special_action_level_raw>(levelId);
    const int turns = player.Record<TourStandings>().lastTurns;
    for (const auto kind : {protocol::TourType_Ymir, protocol::TourType_Spider, protocol::TourType_LightningYmir})
        Score(player, kind,
              PointsOfFirst<tournament_turn_attack_raw>(
                  &tournament_turn_attack_raw::points,
                  [&](const auto& row) {
                      // A limit of 0 means no limit. With rows for at most 10 turns and then for
                      // any number, a battle of 8 turns gets the first row's points and one of 12
                      // turns the second's. Stricter rows therefore have to come first.
                      return row.tournament_type == kind && (row.level_max == 0 || level.level <= row.level_max) &&
                             (row.turn_count_max == 0 || turns <= row.turn_count_max);
                  }),
              level.campaign);
}

// Sends the points before the answer, because the client shows them in the result window.
void ScoreBattle(Player& player, const FinishedBattle& battle) {
    if (!battle.isWon) return;
    if (battle.mode == protocol::BattleModePvpRaid) ScoreRaid(player);
    if (battle.mode == protocol::BattleModeCampaign) ScoreCampaignLevel(player, battle.levelId);
    if (battle.mode == protocol::BattleModeSpecialAction) ScoreSpecialAction(player, battle.levelId);
    // Also reached in modes that give no points, where it sends nothing unless a score has
    // changed.
    TellScores(player);
}

// --- Ships. Their scores are sent by the time hook, which combines simultaneous changes.

int RarityOf(const protocol::ShipInfo& ship) { return RowOrRefuse<ship_info_raw>(ship.cfg_id()).rarity; }

// `points` selects the table's column for the kind of training. `times` counts steps made at once:
// three levels at 4 points each give 12.
void ScoreTraining(Player& player, const protocol::ShipInfo& ship, int tournament_points_ship_train_raw::*points,
                   int times) {
    const int rarity = RarityOf(ship);
    Score(player, protocol::TourType_ShipTrainning,
          times * PointsOfFirst<tournament_points_ship_train_raw>(
                      points, [&](const auto& row) { return row.rarity == rarity; }));
}

void ScoreLevels(Player& player, const RaisedShipLevel& raised) {
    ScoreTraining(player, raised.ship, &tournament_points_ship_train_raw::point_level_upgrade, raised.levels);
}

void ScoreRank(Player& player, const RaisedShipRank& raised) {
    ScoreTraining(player, raised.ship, &tournament_points_ship_train_raw::point_rank_upgrade, 1);
}

void ScoreAscension(Player& player, const AscendedShip& ascended) {
    ScoreTraining(player, ascended.ship, &tournament_points_ship_train_raw::point_acend_upgrade, 1);
}

void ScoreNewShip(Player& player, const GotShip& got) {
    const auto& kind = RowOrRefuse<ship_info_raw>(got.ship.cfg_id());
    Score(player, protocol::TourType_Ships,
          PointsOfFirst<tournament_points_gain_ship_raw>(&tournament_points_gain_ship_raw::point, [&](const auto& row) {
              // An empty color list fits ships of all colors.
              return row.rarity == kind.rarity && (row.color.empty() || std::ranges::count(row.color, kind.color_type));
          }));
}

GATHERED(Handlers& handlers) {
    handlers.AddListener(NoteTurns);
    handlers.AddListener(ScoreBattle);
    handlers.AddListener(ScoreLevels);
    handlers.AddListener(ScoreRank);
    handlers.AddListener(ScoreAscension);
    handlers.AddListener(ScoreNewShip);
    handlers.onTime.Add(TellScores);
}

}  // namespace

void TellScores(Player& player) {
    for (const auto& activity : ActivitiesOf(player)) {
        const auto& head = activity.activity_head();
        auto& standings = player.Record<TourStandings>().all;
        // Searches directly instead of calling StandingIn, which would add a standing for each
        // activity, even those that are no tournaments.
        const auto standing = std::ranges::find(standings, head.activity_id(), &TourStanding::id);
        if (standing == standings.end() || standing->score == standing->toldScore) continue;
        const auto tournament = FindTournament(head);
        if (!tournament) continue;
        // The places are sent along but not compared, so being overtaken by a rival alone causes
        // no notification.
        standing->toldScore = standing->score;
        protocol::TourScoreChangeNtfMsg notice;
        notice.set_tour_id(static_cast<int>(head.activity_id()));
        notice.set_score(standing->score);
        // `standing` remains valid here, because building the rankings finds the existing entry
        // and does not grow the vector.
        notice.set_group_rank(PlaceOf(player, GroupRanking(player, *tournament)));
        notice.set_top_rank(tournament->IsForRookies() ? 0 : PlaceOf(player, GlobalRanking(player, *tournament)));
        player.Send(notice);
    }
}

}  // namespace sandbox
