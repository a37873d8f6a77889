// Seasons and stages of the sieges, and the updates at the beginning of each stage.
#include "config/fleet_pvp_opentime_raw.h"
#include "config/fleet_pvp_rank_info_raw.h"
#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "rules/periods.h"
#include "sandbox/features/siege/siege.h"

namespace sandbox {
namespace {

// The time of the next update, stored separately so that checking it does not load the sieges.
struct SiegeAgenda {
    static constexpr char kName[] = "siege_agenda";
    uint32_t next = 0;  // 0 if there are no sieges
    FIELDS(next)
};

// What the player was last told. A season of 0 means that the player has not asked for the times
// yet.
struct ToldSiege {
    static constexpr char kName[] = "told_siege";
    int season = 0;
    int stage = 0;
    FIELDS(season, stage)
};

const fleet_pvp_opentime_raw& TimesOfSieges() {
    const auto& rows = fleet_pvp_opentime_raw::GetDataList();
    // Only the first row of the table is used.
    return Need(rows.empty() ? nullptr : rows.front(), "times of the sieges");
}

SiegeSeason NthSiege(int number) {
    const fleet_pvp_opentime_raw& times = TimesOfSieges();
    SiegeSeason season{.number = number, .times = &times};
    // `begin` is still 0 here, so the beginning of the stage after the last one is the length of a
    // whole season. This line must stay above the one that sets `begin`.
    const int64_t duration = season.BeginOf(SiegeStage(protocol::FbstEnd + 1));
    // Seasons count from 1 and go through the maps in turn. With three maps, seasons 1 and 4 both
    // take index 0.
    season.map = times.rotation_order.at((number - 1) % times.rotation_order.size());
    season.begin = static_cast<uint32_t>(Periods::From(times.begin_time, duration).start + (number - 1) * duration);
    return season;
}

// --- The end

void ChangeCups(World& world, const SiegeFleet& siege, SiegeSide winner) {
    Fleet* fleet = FindFleet(world, siege.id);
    // Without a winner, the cups of both fleets stay as they are.
    if (!fleet || winner == SiegeSide::None) return;
    const int cups = fleet->info.fleet_battle_cup();
    // The rank before the change decides how much is won or lost.
    const auto& rank = RowOrRefuse<fleet_pvp_rank_info_raw>(SiegeRankOf(cups));
    fleet->info.set_fleet_battle_cup(winner == SiegeSide::Ally ? cups + rank.win_drop_cup
                                                               : std::max(0, cups - rank.lose_drop_cup));
}

bool IsAttacking(const SiegeFleet& fleet, uint32_t now) {
    return std::ranges::any_of(fleet.attacks, [=](const auto& entry) { return IsUnderWay(entry.second, now); });
}

// Ends the sieges, except those with an attack under way, which may be finished first.
void EndSieges(World& world, const SiegeSeason& season, Sieges& sieges, uint32_t now) {
    for (auto& [id, own] : sieges.fleets) {
        if (own.opponent == 0 || own.isOver) continue;
        const SiegeFleet& opponent = sieges.fleets.at(own.opponent);
        // An attack by either side keeps both fleets open. The condition is symmetric and `now` is
        // the same, so the two end in the same pass.
        own.isOver = !IsAttacking(own, now) && !IsAttacking(opponent, now);
        if (!own.isOver) continue;
        // Kept outside sieges.fleets, which is emptied for a new season, so that PossibleOpponents
        // can avoid the same pairing next time.
        sieges.lastOpponents[id] = own.opponent;
        // Happens once per fleet, because isOver makes later passes skip it.
        ChangeCups(world, own, WinnerOf(season, own, opponent));
    }
}

void MailRewards(World& world, const SiegeSeason& season, Sieges& sieges) {
    // Runs at every update in the last stage. The recorded claims keep it from sending the same
    // rewards twice.
    for (auto& [id, own] : sieges.fleets)
        if (own.opponent != 0) MailRestOfSiege(world, season, own, sieges.fleets.at(own.opponent));
}

// --- Time

// Updates the sieges to this time. Returns the time of the next update.
uint32_t GoOnUntil(World& world, const SiegeSeason& season, Sieges& sieges, uint32_t now) {
    // The beginning of the following stage is the latest time for the next update. Defenders and
    // attackers may ask for an earlier one.
    uint32_t next = season.BeginOf(SiegeStage(season.StageAt(now) + 1));
    if (now < season.BeginOf(protocol::FbstMatch)) {
        for (auto& [id, fleet] : sieges.fleets) next = std::min(next, LetMembersDefend(world, season, fleet, now));
        return next;
    }
    std::vector<SiegeFleet*> known;  // a copy, because MatchFleet adds the opponents to sieges.fleets
    for (auto& [id, fleet] : sieges.fleets) known.push_back(&fleet);
    // A fleet in the list may have been matched as the opponent of an earlier one, so isMatched is
    // checked just before each call. The pointers stay valid because inserting into a std::map
    // does not move its elements.
    for (SiegeFleet* fleet : known)
        if (!fleet->isMatched) MatchFleet(world, season, sieges, *fleet);
    // The steps follow the order of the stages, and a late update makes up for all of them in one
    // go. Attacks due must come before EndSieges to count in the result, and the mails need isOver
    // from it.
    if (now >= season.BeginOf(protocol::FbstBattle))
        next = std::min(next, LetMembersAttack(world, season, sieges.fleets, now));
    if (now >= season.BeginOf(protocol::FbstFinish)) EndSieges(world, season, sieges, now);
    if (now >= season.BeginOf(protocol::FbstEnd)) MailRewards(world, season, sieges);
    return next;
}

// Returns this season's sieges. First finishes and removes those of an earlier season.
Sieges& SiegesOf(World& world, const SiegeSeason& season) {
    Sieges& sieges = world.Record<Sieges>();
    if (sieges.season == season.number) return sieges;
    if (!sieges.fleets.empty()) {
        // The old season is built from its own number, so that it is finished with its own times
        // and map.
        const SiegeSeason last = NthSiege(sieges.season);
        GoOnUntil(world, last, sieges, last.BeginOf(protocol::FbstEnd));
    }
    // lastOpponents is not cleared, because the next matching needs it.
    sieges.fleets.clear();
    sieges.season = season.number;
    return sieges;
}

void GoOn(World& world, const SiegeSeason& season) {
    Sieges& sieges = SiegesOf(world, season);
    // SiegesOf has dealt with an older season by now, so the stored fleets belong to the season
    // passed in.
    const uint32_t next = GoOnUntil(world, season, sieges, NowInSeconds());
    // A 0 keeps FollowSieges from updating until a fleet enters and SiegeOfPreparation calls GoOn
    // again.
    world.Record<SiegeAgenda>().next = sieges.fleets.empty() ? 0 : next;
}

// Returns false if the player's fleet has no opponent and too few members to get one.
bool CanTakePart(Player& player) {
    const Fleet* fleet = FleetOf(player);
    if (!fleet) return true;  // the player can still join a fleet that takes part
    // Counts FleetSiegePlayerMaxDeploy + 1 teams per member. With a value of 2, four members make
    // 12.
    const auto teams = std::ssize(fleet->members) * (SystemConfig::FleetSiegePlayerMaxDeploy + 1);
    if (teams >= SystemConfig::FleetSiegeEnterPlayerNum) return true;
    const auto& sieges = player.world.Record<Sieges>().fleets;
    const auto own = sieges.find(fleet->Id());
    // A fleet that has shrunk since the matching still sees its siege through.
    return own != sieges.end() && own->second.opponent != 0;
}

protocol::FleetBattleTimeInfo DescribeTimes(Player& player) {
    const SiegeSeason season = SiegeNow();
    protocol::FleetBattleTimeInfo info;
    info.set_id(season.number);
    info.set_begin_time(static_cast<int32_t>(season.begin));
    info.set_end_time(static_cast<int32_t>(season.BeginOf(SiegeStage(protocol::FbstEnd + 1))));
    info.set_rotation_id(season.map);
    // A player whose fleet cannot take part is shown the last stage, whatever the time.
    info.set_stage(CanTakePart(player) ? season.StageAt(NowInSeconds()) : protocol::FbstEnd);
    return info;
}

void TellTimes(Player& player, const protocol::LoadFBTimeInfoReqMsg&, protocol::LoadFBTimeInfoAckMsg& answer) {
    *answer.mutable_time_info() = DescribeTimes(player);
    // Remembers the answer, so that TellNewStage reports only what differs from it.
    player.Record<ToldSiege>() = {answer.time_info().id(), answer.time_info().stage()};
}

void TellNewStage(Player& player) {
    ToldSiege& told = player.Record<ToldSiege>();
    if (told.season == 0) return;
    protocol::FleetBattleTimeInfoNtfMsg notice;
    *notice.mutable_time_info() = DescribeTimes(player);
    // Compares what the player would see, so a fleet that becomes able to take part is told as
    // well, without a change of the real stage.
    if (told.season == notice.time_info().id() && told.stage == notice.time_info().stage()) return;
    told = {notice.time_info().id(), notice.time_info().stage()};
    player.Send(notice);
}

void FollowSieges(Player& player) {
    const uint32_t next = player.world.Record<SiegeAgenda>().next;
    if (next != 0 && next <= NowInSeconds()) GoOn(player.world, SiegeNow());
    // Comes after the update, because the stage shown can depend on whether the fleet has been
    // given an opponent.
    TellNewStage(player);
}

GATHERED(Handlers& handlers) {
    handlers.Add(TellTimes);
    handlers.onTime.Add(FollowSieges);
}

}  // namespace

SiegeSeason SiegeNow() {
    const SiegeSeason first = NthSiege(1);
    // `begin` is set by now, so BeginOf returns a point in time and the beginning must be
    // subtracted to get the length.
    const int64_t duration = first.BeginOf(SiegeStage(protocol::FbstEnd + 1)) - first.begin;
    // Before the first siege the number is raised to 1. StageAt then returns FbstNone, because the
    // time lies before the beginning.
    return NthSiege(std::max(1, Periods{first.begin, duration}.NumberAt(NowInSeconds())));
}

uint32_t SiegeSeason::BeginOf(SiegeStage stage) const {
    // The index is the stage, and its value the length of that stage. The leading 0 belongs to
    // FbstNone.
    const int durations[] = {0,
                             times->prepare_duration,
                             times->match_duration,
                             times->battle_duration,
                             times->finish_duration,
                             times->rest_duration};
    uint32_t time = begin;
    // Adds up the stages before the wanted one: the battle begins at `begin` plus the preparation
    // and the match stage. One past FbstEnd is the largest stage allowed, and gives the end of the
    // season.
    for (int earlier = 0; earlier < stage; ++earlier) time += static_cast<uint32_t>(durations[earlier]);
    return time;
}

SiegeStage SiegeSeason::StageAt(uint32_t time) const {
    if (time < begin) return protocol::FbstNone;
    int stage = protocol::FbstPrepare;
    while (stage < protocol::FbstEnd && time >= BeginOf(SiegeStage(stage + 1))) ++stage;
    return SiegeStage(stage);
}

SiegeSide WinnerOf(const SiegeSeason& season, const SiegeFleet& own, const SiegeFleet& opponent) {
    const fleet_pvp_route_raw* base = MainBaseOf(season.map);
    // Without a main base on the map there is no winner, and so no change of cups.
    if (!base) return SiegeSide::None;
    // The result is seen from `own`: swapping the two fleets swaps Ally and Opponent.
    return WinnerOfSiege(HasFallen(own, base->id), HasFallen(opponent, base->id), own.points, opponent.points);
}

// Enters the player's fleet in the siege if it is not there yet, and brings the sieges up to date.
// The opponent in the result may be null.
FleetInSiege SiegeOfPreparation(Player& player, SiegeStage last) {
    const Fleet* fleet = FleetOf(player);
    if (!fleet) Refuse(protocol::RcFbfleetNotJoin, "the player belongs to no fleet");
    const SiegeSeason season = SiegeNow();
    const SiegeStage stage = season.StageAt(NowInSeconds());
    // Checked before anything is stored, so a request in the wrong stage does not enter the fleet.
    if (stage < protocol::FbstPrepare || stage > last)
        Refuse(protocol::RcFbstage, "the siege is in stage {}", static_cast<int>(stage));
    // Must come before the fleet is entered. Otherwise the entry would land among the sieges of an
    // earlier season and be removed with them.
    Sieges& sieges = SiegesOf(player.world, season);
    sieges.fleets[fleet->Id()].id = fleet->Id();
    // Runs after the entry is made, so this fleet is included. If the preparation is over, it is
    // matched right here.
    GoOn(player.world, season);
    SiegeFleet& own = sieges.fleets.at(fleet->Id());
    return {season, stage, own, own.opponent ? &sieges.fleets.at(own.opponent) : nullptr};
}

FleetInSiege SiegeOf(Player& player, SiegeStage first, SiegeStage last) {
    const FleetInSiege siege = SiegeOfPreparation(player, last);
    if (siege.stage < first)
        Refuse(protocol::RcFbstage, "the siege is only in stage {}", static_cast<int>(siege.stage));
    // During the preparation there is neither an opponent nor a snapshot, so the two checks below
    // would refuse everyone.
    if (first < protocol::FbstMatch) return siege;
    if (!siege.opponent) Refuse(protocol::RcFbfleetNotMatched, "the player's fleet has no opponent");
    if (!WasMatchedWith(siege.own, player.Id()))
        Refuse(protocol::RcFbplayerNotMatched, "the player has joined the fleet since");
    return siege;
}

}  // namespace sandbox
