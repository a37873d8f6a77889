// Selects opponents, and runs a raid from its start to the change of cups.
#include <cmath>

#include "base/entries.h"
#include "config/raid_rank_info_raw.h"
#include "config/system_config.h"
#include "config/system_config_raw.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/raid/raid.pb.h"
#include "rules/raid_rules.h"
#include "sandbox/books/level.h"
#include "sandbox/books/power.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/raid/raid.h"

namespace sandbox {
namespace {

using Offer = protocol::OpponentData::Info;

constexpr int kOpponentsOnOffer = 5, kCupsThatAreNear = 200, kDefenceRecords = 20, kRowOfRefreshTime = 706;
constexpr int kSecondsOfPeace = 3600;

int CupsOf(Player& player) { return player.Record<RaidStanding>().info.cup(); }

const raid_rank_info_raw& RankOf(int cups) { return Need(raid_rank_info_raw::GetDataByCupScore(cups), "a raid rank"); }

// The score is what the player who receives the offer would win, computed from the cups of both
// sides at this moment.
Offer OfferOf(uint64_t id, int cups, protocol::PvpDefenceTeam team, Player& to) {
    Offer offer;
    offer.set_pid(id);
    offer.set_cup(cups);
    offer.set_score(CupsForWin(CupsOf(to), cups));
    *offer.mutable_team() = std::move(team);
    return offer;
}

Offer OfferOf(Player& other, Player& to) {
    Offer offer = OfferOf(other.Id(), CupsOf(other), DefenceOf(other), to);
    *offer.mutable_hall_upgrade_info() = other.Assets().hall_upgrade_info();
    return offer;
}

// Returns the simulated players that the player can raid, those with the most similar cups first.
std::vector<Player*> RivalsOf(Player& player) {
    std::vector<Player*> rivals = player.world.Players();
    std::erase_if(rivals, [&](Player* other) { return other == &player || !other->Record<RaidStanding>().isRival; });
    // RivalsOf sorts by distance in either direction: for a player with 500 cups, a rival with 480
    // comes before one with 530.
    std::ranges::stable_sort(rivals, {}, [&](Player* other) { return std::abs(CupsOf(*other) - CupsOf(player)); });
    return rivals;
}

// Compares the state at the last refresh, which FindOpponents stores with the offers, with the
// present one.
bool IsRefreshFree(World& world, const protocol::PvpSaveDataInfo& info) {
    const protocol::OpponentData& offers = info.opponent();
    const auto interval = static_cast<int64_t>(RowOrRefuse<system_config_raw>(kRowOfRefreshTime).value);
    const raid_rank_info_raw& rank = RankOf(info.cup());
    const int leastOfBest = LeastCupsOfLeaderboard(world);
    // Climbing from below the leaderboard's least cups to at least that number earns new opponents
    // at once.
    if (offers.last_refresh_cup() < leastOfBest && leastOfBest <= info.cup()) return true;
    // Any one reason is enough: the interval is over, the season or the rank has changed, or all
    // offers are beaten. The last also holds for an empty list, so a player without offers never
    // waits. Ranks are compared by the address of their rows.
    return NowInSeconds() >= offers.last_refresh_time() + interval || offers.last_refresh_session_id() != SeasonNow() ||
           &rank != &RankOf(offers.last_refresh_cup()) || std::ranges::all_of(offers.ops(), &Offer::beated);
}

void FindOpponents(Player& player, const protocol::FindPvpOpponentReqMsg& request, protocol::FindPvpOpponentAckMsg&) {
    protocol::PvpSaveDataInfo& info = player.Record<RaidStanding>().info;
    // A paid refresh skips the test for a free one.
    if (request.consume())
        Pay(player, {{SystemConfig::PvpRefreshItemId, SystemConfig::PvpRefreshItemCount}},
            protocol::IcsFindPvpOpponent);
    else if (!IsRefreshFree(player.world, info)) Refuse(protocol::RcFreeRefreshTime, "it is too early");

    protocol::OpponentData& offers = *info.mutable_opponent();
    offers.clear_ops();
    offers.set_last_refresh_time(static_cast<int>(NowInSeconds()));
    offers.set_last_refresh_cup(info.cup());
    offers.set_last_refresh_session_id(SeasonNow());
    // The number of refresh items is part of the seed, so two paid refreshes within the same
    // second still roll differently.
    Dice dice{player.Id() * NowInSeconds() + static_cast<uint64_t>(CountOf(player, SystemConfig::PvpRefreshItemId))};
    // If the dice ask for 2 robots, at most 3 players are offered. Robots also fill the places for
    // which no near rival is found.
    const int mostPlayers = kOpponentsOnOffer - RobotsToShow(dice, info.cup());
    // The rivals come nearest first, so the limit cuts off the most distant ones.
    for (Player* rival : RivalsOf(player))
        if (offers.ops_size() < mostPlayers && std::abs(CupsOf(*rival) - info.cup()) <= kCupsThatAreNear)
            *offers.add_ops() = OfferOf(*rival, player);
    for (auto robots = RobotsNear(info.cup(), SeasonNow()); offers.ops_size() < kOpponentsOnOffer && !robots.empty();) {
        const auto robot = robots.begin() + dice.Between(0, static_cast<int>(robots.size()) - 1);
        *offers.add_ops() = OfferOf(robot->id, robot->cups, CardOfRobot(robot->id)->pvp_defence_team(), player);
        // Removing the robot prevents a second offer of it, and ends the loop when none are left,
        // even with fewer than five offers.
        robots.erase(robot);
    }
    protocol::PvpOpponentChangeNtfMsg notice;
    *notice.mutable_op() = offers;
    player.Send(notice);
}

// The pointer leads into the list of offers, so it must not be used after the list is refilled. It
// is null when the id is not on offer.
Offer* FindOffer(RaidStanding& standing, uint64_t id) {
    auto& offers = *standing.info.mutable_opponent()->mutable_ops();
    return FindEntry(offers, id, &Offer::pid);
}

// Checks the offer, begins and pays for the battle, and then stores the opponent and the stakes.
// FinishRaid and LoseCutOffRaid depend on these stored values.
void StartRaid(Player& player, const protocol::ChallengePvpStartReqMsg& request,
               protocol::ChallengePvpStartAckMsg& answer) {
    RefuseUnlessOpen(player, protocol::SysPvpraid);
    RaidStanding& standing = player.Record<RaidStanding>();
    if (standing.defence.empty()) Refuse(protocol::RcPvpBattleStatus, "the raider has no defence");
    const Offer* offer = FindOffer(standing, request.opponent());
    if (!offer || offer->beated()) Refuse(protocol::RcPvpOpponentNotMatch, "{} is not on offer", request.opponent());
    BeginBattle(player, protocol::BattleModePvpRaid, 0, request.team(), SystemConfig::PvpFormationMaxMemberNum);
    PayForBattle(player, {{SystemConfig::PvpConsumeItemId, SystemConfig::PvpConsumeItemCount}},
                 protocol::IcsChallengePvpStart);
    // Stored because the offers may be refreshed and the cups may change before the raid ends.
    standing.opponent = offer->pid();
    standing.cupsForWin = CupsForWin(standing.info.cup(), offer->cup());
    // The player risks what the opponent would win against him, but no more than he has: with 10
    // cups, a stake of 25 becomes 10.
    standing.cupsForLoss = std::min(CupsForWin(offer->cup(), standing.info.cup()), standing.info.cup());
    answer.set_win_score(standing.cupsForWin);
    answer.set_lost_score(standing.cupsForLoss);
    *answer.mutable_op_team() = offer->team();
}

// One raid as the defender's record needs it, whether a player or a robot attacks.
struct Attack {
    uint64_t attacker;
    protocol::PvpDefenceTeam team;
    int cups, cupsForWin, cupsForLoss;  // the attacker's cups, and how many they win or lose
};

// The defender wins the cups that the attacker loses, and vice versa.
void TellDefender(Player& defender, const Attack& attack, bool hasHeld) {
    protocol::Pvp_Record record;
    record.set_op_id(attack.attacker);
    *record.mutable_team() = attack.team;
    record.set_win(hasHeld);
    record.set_ts(NowInSeconds());
    record.set_cup(attack.cups);
    // Seen from the defender, who cannot lose more than he has: if the attacker wins 30 cups and
    // the defender has 12, the change is -12.
    record.set_cup_change(hasHeld ? attack.cupsForLoss : -std::min(attack.cupsForWin, CupsOf(defender)));
    auto& records = *defender.Record<RaidStanding>().info.mutable_pvp_records()->mutable_records();
    *records.Add() = record;
    // Moves the new record to the front by rotating pointers, so a, b, c and the new d become d,
    // a, b, c. BeRaided reads the first record as the latest, and the removal below drops the
    // oldest.
    std::rotate(records.pointer_begin(), records.pointer_end() - 1, records.pointer_end());
    if (records.size() > kDefenceRecords) records.RemoveLast();
    SetCups(defender, CupsOf(defender) + record.cup_change(), &record);
}

// Settles both sides with the stakes that StartRaid stored. An opponent who is not a player of
// this world, such as a robot, gets no record and no change of cups.
void EndRaid(Player& player, const std::vector<uint32_t>& ships, bool wins) {
    RaidStanding& standing = player.Record<RaidStanding>();
    // The defender is told before the player's cups change, so the record shows the cups with
    // which the attacker fought.
    if (Player* defender = player.world.FindPlayer(standing.opponent))
        TellDefender(
            *defender,
            {player.Id(), TeamOf(player, ships), standing.info.cup(), standing.cupsForWin, standing.cupsForLoss},
            !wins);
    protocol::PvpSaveDataInfo& info = standing.info;
    info.set_season_battle_times(info.season_battle_times() + 1);
    if (wins) info.set_win_times(info.win_times() + 1);
    else info.set_lost_times(info.lost_times() + 1);
    SetCups(player, info.cup() + (wins ? standing.cupsForWin : -standing.cupsForLoss));
}

void FinishRaid(Player& player, const protocol::ChallengePvpFinishReqMsg& request,
                protocol::ChallengePvpFinishAckMsg& answer) {
    const std::vector<uint32_t> ships = EndBattle(player, protocol::BattleModePvpRaid, 0);
    RaidStanding& standing = player.Record<RaidStanding>();
    if (standing.opponent != request.opponent())
        Refuse(protocol::RcPvpOpponentNotMatch, "the player has raided another");
    if (request.win()) {
        // Read before EndRaid changes the cups, so the loot belongs to the rank at which the
        // player fought.
        const raid_rank_info_raw& rank = RankOf(standing.info.cup());
        const int materials = player.world.Dice().Between(rank.drop_metiral_min, rank.drop_metiral_max);
        Grant(player, {{rank.drop_medal, rank.drop_medal_num}, {rank.drop_metiral, materials}}, protocol::IcsPvpWin);
        answer.mutable_drop_metials()->set_cfg_id(rank.drop_metiral);
        answer.mutable_drop_metials()->set_cnt(materials);
        // The offer may be gone if the list was refreshed during the raid. The time serves as a
        // flag: StartRaid refuses a beaten offer.
        if (Offer* offer = FindOffer(standing, standing.opponent)) offer->set_beated(static_cast<int>(NowInSeconds()));
    }
    EndRaid(player, ships, request.win());
    Did(player, FinishedBattle{protocol::BattleModePvpRaid, 0, request.win(), 0});
}

// A raid that was cut off costs the stored stake and counts for the defender as held, but is not
// reported as a finished battle.
void LoseCutOffRaid(Player& player, const CutOffBattle& battle) {
    if (battle.mode == protocol::BattleModePvpRaid && battle.countsAsLost) EndRaid(player, battle.ships, false);
}

double StrengthOfTeam(const protocol::PvpDefenceTeam& team) {
    double strength = 0;
    for (const auto& place : team.defence()) strength += StrengthOf(place.ship());
    return strength;
}

// Lets a robot of a similar rank raid the player, at most once a day. A defence twice as strong wins nine times out of
// ten.
void BeRaided(Player& player) {
    if (IsDayOver()) return;
    EndSeasonIfDue(player);  // first, because the raid belongs to the new season
    const RaidStanding& standing = player.Record<RaidStanding>();
    // Rivals are not raided here, nor is a player who has no defence or no cups to lose.
    if (standing.isRival || standing.defence.empty() || standing.info.cup() == 0) return;
    // The newest record comes first. After a raid at 1000, the 3600 seconds of peace last until
    // 4600.
    const auto& visits = standing.info.pvp_records().records();
    const int64_t now = NowInSeconds();
    // The last raid is in the future if the device's clock was ahead.
    if (!visits.empty() && now >= visits[0].ts() && now < visits[0].ts() + kSecondsOfPeace) return;
    const std::vector<Robot> raiders = RobotsNear(standing.info.cup(), SeasonNow());
    if (raiders.empty()) return;
    Dice& dice = player.world.Dice();
    const Robot& raider = raiders[dice.Between(0, static_cast<int>(raiders.size()) - 1)];
    // The same stakes as in StartRaid with the roles exchanged, so the robot's loss is limited to
    // its own cups.
    Attack attack{raider.id, CardOfRobot(raider.id)->pvp_defence_team(), raider.cups,
                  CupsForWin(raider.cups, standing.info.cup()),
                  std::min(CupsForWin(standing.info.cup(), raider.cups), raider.cups)};
    attack.team.set_team_power(PowerOf(attack.team, raider.cups, true));
    // The raider's strength relative to the defence. The minimum of 1 avoids a division by zero.
    const double strength = StrengthOfTeam(attack.team) / std::max(StrengthOfTeam(DefenceOf(player)), 1.0);
    // The raider wins with a chance of 1 / (1 + strength^-3): 1/9 at half the defence's strength,
    // 1/2 when equal, 8/9 at double. The result is negated, because TellDefender expects whether
    // the defence has held.
    TellDefender(player, attack, !dice.Chance(1 / (1 + std::pow(strength, -3))));
}

GATHERED(Handlers& handlers) {
    handlers.Add(FindOpponents);
    handlers.Add(StartRaid);
    handlers.Add(FinishRaid);
    handlers.AddListener(LoseCutOffRaid);
    handlers.onDay.Add(BeRaided);
}

}  // namespace

// Cups never fall below zero, and the top value never falls at all. The record is attached only
// when the change comes from a defence.
void SetCups(Player& player, int cups, const protocol::Pvp_Record* ofDefence) {
    protocol::PvpSaveDataInfo& info = player.Record<RaidStanding>().info;
    info.set_cup(std::max(0, cups));
    info.set_top_cup(std::max(info.top_cup(), cups));
    protocol::PvpCupChgNtfMsg notice;
    notice.set_cup(info.cup());
    notice.set_top_cup(info.top_cup());
    if (ofDefence) *notice.mutable_record() = *ofDefence;
    player.Send(notice);
}

// Plays a whole raid without a client, using the same two requests that a client sends, so the
// usual checks, costs and rewards apply.
void LetRaid(Player& attacker, Player& defender, bool wins) {
    RaidStanding& standing = attacker.Record<RaidStanding>();
    // StartRaid accepts only opponents on offer. An existing offer is replaced by a new one, which
    // also clears its beaten mark.
    Offer* offer = FindOffer(standing, defender.Id());
    *(offer ? offer : standing.info.mutable_opponent()->add_ops()) = OfferOf(defender, attacker);
    protocol::ChallengePvpStartReqMsg start;
    start.set_opponent(defender.Id());
    // The loop's own variable keeps the team alive while its places are visited.
    for (const protocol::PvpDefenceTeam team = DefenceOf(attacker); const auto& place : team.defence()) {
        auto& ship = *start.add_team();
        ship.set_idx(place.idx());
        ship.set_ship_id(place.ship().id());
    }
    // The start must come first, because it stores the opponent that the finish is checked
    // against.
    attacker.world.Act(attacker, start);
    protocol::ChallengePvpFinishReqMsg finish;
    finish.set_opponent(defender.Id());
    finish.set_win(wins);
    attacker.world.Act(attacker, finish);
}

}  // namespace sandbox
