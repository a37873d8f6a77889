// Bosses of the fleets: one for each difficulty, and new ones every few days. The attacks of simulated members are
// calculated at the next request.
#include "config/fleet_boss_raw.h"
#include "config/fleet_boss_reward_raw.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/fleet/fleet_boss.pb.h"
#include "protocol/task/task_refresh.pb.h"
#include "sandbox/books/pools.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/chat.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/features/profile/player_cards.h"

namespace sandbox {
namespace {

constexpr int64_t kDaysOfBoss = 3;
constexpr int kAttacksADay = 2;     // of each simulated member
constexpr int kDamageForPower = 2;  // damage for each point of a team's power, about as in an automatic battle
// Limits the ships shown for a player's team in the ranks.
constexpr size_t kShipsOfTeam = 5;

struct Boss {
    uint64_t hp = 0;
    std::map<uint64_t, protocol::FleetBossRank> ranks;           // by member
    // Kept apart from the ranks because each single attack earns its own award once the boss is
    // gone; simulated members have only ranks.
    std::map<uint64_t, std::vector<uint64_t>> attacksOfPlayers;  // by member: the damage of each attack
    FIELDS(hp, ranks, attacksOfPlayers)
};

struct Hunt {
    int64_t period = 0;        // number of the period to which the bosses belong; 0 before the first one
    uint32_t foughtUntil = 0;  // time up to which the attacks of simulated members are calculated
    int reached = 1;           // highest difficulty that the fleet may attack
    std::map<int, Boss> bosses;
    FIELDS(period, foughtUntil, reached, bosses)
};

struct Hunts {
    static constexpr char kName[] = "fleet_bosses";
    std::map<int, Hunt> byFleet;
    FIELDS(byFleet)
};

// Boxes that a player has earned but not opened. AddAward fills the list and OpenBox empties it.
struct BossAwards {
    static constexpr char kName[] = "fleet_boss_awards";
    std::vector<protocol::FleetBossAward> waiting;
    FIELDS(waiting)
};

// Written by StartAttack and taken by FinishAttack. The fleet and the period show whether the boss
// that was attacked is still the one at hand when the battle ends.
struct AttackOnBoss {
    static constexpr char kName[] = "fleet_boss_attack";
    int difficulty = 0, fleetId = 0;
    int64_t period = 0;
    protocol::TeamBrief team;
    FIELDS(difficulty, fleetId, period, team)
};

// Integer division puts three days into one period: days 3, 4 and 5 belong to period 1, which ends
// at the beginning of day 6.
int64_t PeriodOf(int64_t day) { return day / kDaysOfBoss; }
uint32_t EndOf(int64_t period) { return static_cast<uint32_t>(BeginningOfDay((period + 1) * kDaysOfBoss)); }

// --- Damage

void Hurt(World& world, const Fleet& fleet, int difficulty, uint64_t memberId, uint64_t damage,
          const protocol::TeamBrief& team) {
    // Creates nothing: at throws for an unknown fleet or difficulty, so HuntOf must have run for
    // this fleet before.
    Hunt& hunt = world.Record<Hunts>().byFleet.at(fleet.Id());
    Boss& boss = hunt.bosses.at(difficulty);
    // Tested before the subtraction, so only the attack that sinks the boss is announced and not
    // later ones on the same boss.
    if (boss.hp > 0 && boss.hp <= damage) TellFleetOfSunkBoss(world, fleet.Id(), difficulty);
    // hp is unsigned, so the damage is limited to what is left: 150 damage on 100 hp gives 0
    // instead of wrapping around. The rank below still counts the full 150.
    boss.hp -= std::min(boss.hp, damage);
    protocol::FleetBossRank& rank = boss.ranks[memberId];
    rank.set_member_id(memberId);
    rank.set_dmg(rank.dmg() + damage);
    // Adds up what the member's attacks cost, at the table's price for one attack.
    rank.set_res(rank.res() + fleet_boss_raw::GetData(difficulty)->consume_item_cnt);
    *rank.mutable_team() = team;
    // Beating a boss opens the next difficulty if the table has one. The maximum keeps a late
    // victory over an easier boss from lowering what was reached.
    if (boss.hp == 0 && fleet_boss_raw::GetData(difficulty + 1)) hunt.reached = std::max(hunt.reached, difficulty + 1);
}

protocol::TeamBrief TeamOfMember(World& world, uint64_t id) {
    protocol::TeamBrief team;
    // A player's team is made of his first ships, in the order in which they are stored. Extras
    // have none, so theirs comes from their card.
    if (Player* player = world.FindPlayer(id)) {
        for (const protocol::ShipInfo& ship : player->Assets().ships().ships())
            if (static_cast<size_t>(team.team_size()) < kShipsOfTeam) *team.add_team() = BriefOf(ship);
    } else if (const auto card = CardOfExtra(world, id)) {
        *team.mutable_team() = card->brief().defence_brief_info();
    }
    team.set_team_power(PowerOfMember(world, id));
    return team;
}

// Returns the lowest difficulty whose boss is not beaten, up to the highest that the fleet may attack.
int TargetOfMembers(const Hunt& hunt) {
    for (const auto& [difficulty, boss] : hunt.bosses)
        if (difficulty < hunt.reached && boss.hp > 0) return difficulty;
    // This boss may be beaten too; members then go on attacking it, which still raises their
    // ranks.
    return hunt.reached;
}

// Replays the attacks between foughtUntil and until. Both the first and the last day are included
// because the span can begin and end within a day; the test of the moment sorts out the rest.
void LetMembersFight(World& world, const Fleet& fleet, Hunt& hunt, uint32_t until) {
    for (int64_t day = DayOf(hunt.foughtUntil); day <= DayOf(until); ++day)
        for (const FleetMember& member : fleet.members) {
            const uint64_t id = member.player_id();
            if (!FightsByHimself(world, id)) continue;
            // The seed depends only on the member and the day, so each call finds the same attacks
            // at the same moments, and none of them has to be saved.
            Dice dice{id * 100'003 + static_cast<uint64_t>(day)};
            for (int i = 0; i < kAttacksADay; ++i) {
                const int64_t moment = BeginningOfDay(day) + dice.Between(0, kSecondsOfDay - 1);
                // Rolled even for attacks outside the span, because skipping a roll would change
                // all later ones of that day. A power of 1000 gives 1600 to 2400 damage.
                const uint64_t damage = static_cast<uint64_t>(PowerOfMember(world, id)) * kDamageForPower *
                                        static_cast<uint64_t>(dice.Between(80, 120)) / 100;
                // The start is excluded and the end included, so calls that follow one another
                // neither repeat nor lose an attack. The target is chosen anew each time, because
                // the previous attack may have sunk a boss.
                if (moment > hunt.foughtUntil && moment <= until)
                    Hurt(world, fleet, TargetOfMembers(hunt), id, damage, TeamOfMember(world, id));
            }
        }
    hunt.foughtUntil = std::max(hunt.foughtUntil, until);  // never decreases, so that no attack counts twice
}

// --- New bosses

void AddAward(Player& player, int difficulty, uint64_t damage) {
    auto& award = player.Record<BossAwards>().waiting.emplace_back();
    award.set_boss_lv(difficulty);
    award.set_dmg(damage);
}

// Rewards players for attacks on bosses that are gone. Covers all fleets, because a player may have changed fleets
// since.
void AwardForPastBosses(World& world) {
    for (auto& [fleetId, hunt] : world.Record<Hunts>().byFleet) {
        // Bosses of the current period can still be attacked, so their awards have to wait.
        if (hunt.period == PeriodOf(Today())) continue;
        for (auto& [difficulty, boss] : hunt.bosses)
            for (const auto& [id, attacks] : std::exchange(boss.attacksOfPlayers, {}))
                if (Player* player = world.FindPlayer(id))
                    for (const uint64_t damage : attacks) AddAward(*player, difficulty, damage);
    }
}

// Adjusts the fleet's bosses to the tables, which an update may have changed.
void FollowTables(Hunt& hunt) {
    // Other functions use the row of a boss without testing for null, so bosses whose row is gone
    // must be removed first.
    std::erase_if(hunt.bosses, [](const auto& entry) { return !fleet_boss_raw::GetData(entry.first); });
    for (const fleet_boss_raw* row : fleet_boss_raw::GetDataList()) {
        const auto [boss, isNew] = hunt.bosses.try_emplace(row->id);
        // New bosses start with the table's full hp, and existing ones keep theirs up to that
        // value: 500 left becomes 300 if the table now says 300, but a higher value in the table
        // heals nobody.
        boss->second.hp = std::min<uint64_t>(isNew ? row->boss_hp : boss->second.hp, row->boss_hp);
    }
    // Keeps reached on a boss that exists: if difficulty 5 was reached and the table now ends at
    // 4, it becomes 4.
    if (!hunt.bosses.empty()) hunt.reached = std::min(hunt.reached, hunt.bosses.rbegin()->first);
}

void BeginHunt(Hunt& hunt, int64_t period) {
    hunt.period = period;
    // The end of the previous period is the beginning of this one, so a fleet that first asks on
    // the last day still gets the attacks of the days before.
    hunt.foughtUntil = EndOf(period - 1);
    // This also discards the players' attacks, so AwardForPastBosses must have run before. The
    // difficulty reached is kept for the new period.
    hunt.bosses.clear();
    FollowTables(hunt);
}

// Brings the fleet's hunt up to date and returns it. Requests must get the hunt from here, because
// time does not advance it otherwise.
Hunt& HuntOf(World& world, const Fleet& fleet) {
    AwardForPastBosses(world);
    Hunt& hunt = world.Record<Hunts>().byFleet[fleet.Id()];
    // Comes before any fighting, since the attacks need a boss and a row for each difficulty they
    // meet.
    FollowTables(hunt);
    if (const int64_t period = PeriodOf(Today()); hunt.period != period) {
        // Finishes the old period up to its last second, as victories there can still raise the
        // difficulty reached. Periods in between are not replayed: from period 5 to 8, nothing is
        // calculated for 6 and 7.
        if (hunt.period != 0) LetMembersFight(world, fleet, hunt, EndOf(hunt.period) - 1);
        BeginHunt(hunt, period);
    }
    LetMembersFight(world, fleet, hunt, NowInSeconds());
    return hunt;
}

Fleet& FleetOfHunter(Player& player) {
    Fleet* fleet = FleetOf(player);
    if (!fleet) Refuse(protocol::RcFleetMemberNotFound, "the player belongs to no fleet");
    return *fleet;
}

// --- Requests

void TellBosses(Player& player, const protocol::QueryFleetBossInfoReqMsg&, protocol::QueryFleetBossInfoAckMsg& answer) {
    // Even this query changes the hunt, since the attacks that are due are calculated first.
    const Hunt& hunt = HuntOf(player.world, FleetOfHunter(player));
    for (const auto& [difficulty, boss] : hunt.bosses) {
        if (difficulty > hunt.reached) continue;
        auto& info = *answer.add_boss_info();
        info.set_boss_lv(difficulty);
        info.set_hp(boss.hp);
        info.set_change_color_boss_id(fleet_boss_raw::GetData(difficulty)->boss_id.back());
    }
    answer.set_next_refresh_time(static_cast<int32_t>(EndOf(hunt.period)));
    const auto& awards = player.Record<BossAwards>().waiting;
    answer.mutable_awards()->Assign(awards.begin(), awards.end());
}

void TellBossRanks(Player& player, const protocol::QueryFleetBossDmgRankReqMsg& request,
                   protocol::QueryFleetBossDmgRankAckMsg& answer) {
    answer.set_boss_lv(request.boss_lv());
    // Refuses unknown difficulties before at is used. HuntOf gives each row of the table a boss,
    // so at then finds one.
    RowOrRefuse<fleet_boss_raw>(request.boss_lv());
    for (const auto& [id, rank] : HuntOf(player.world, FleetOfHunter(player)).bosses.at(request.boss_lv()).ranks)
        *answer.add_dmg_ranks() = rank;
}

// --- Attacks of players

protocol::TeamBrief TeamOfRequest(Player& player, const protocol::ChallengeFleetBossStartReqMsg& request) {
    protocol::TeamBrief team;
    // Each ship is looked up among the player's own, so a ship that he does not have is refused.
    for (const protocol::BattleTeamInfo& entry : request.team())
        *team.add_team() = BriefOf(ShipOrRefuse(player, static_cast<uint32_t>(entry.ship_id())));
    team.set_team_power(static_cast<int32_t>(request.total_power()));
    return team;
}

void StartAttack(Player& player, const protocol::ChallengeFleetBossStartReqMsg& request,
                 protocol::ChallengeFleetBossStartAckMsg& answer) {
    const auto& row = RowOrRefuse<fleet_boss_raw>(request.boss_lv());
    const Fleet& fleet = FleetOfHunter(player);
    // Calculated before the comparison, because the members' latest attacks may have opened the
    // difficulty. A boss without hp can be attacked as well.
    const Hunt& hunt = HuntOf(player.world, fleet);
    if (row.id > hunt.reached)
        Refuse(protocol::RcPrecondition, "the player's fleet has not reached difficulty {}", row.id);
    BeginBattle(player, protocol::BattleModeFleetBoss, row.id, request.team(), row.formation_num);
    PayForBattle(player, {{row.consume_item, row.consume_item_cnt}}, protocol::IcsChallengeFleetBoss);
    // Stores the period as it is now, since new bosses may appear during the battle.
    player.Record<AttackOnBoss>() = {row.id, fleet.Id(), hunt.period, TeamOfRequest(player, request)};
    *answer.mutable_team() = request.team();
    answer.set_total_power(request.total_power());
    answer.set_boss_hp(static_cast<int64_t>(hunt.bosses.at(row.id).hp));
}

void FinishAttack(Player& player, const protocol::ChallengeFleetBossFinishReqMsg& request,
                  protocol::ChallengeFleetBossFinishAckMsg&) {
    // Taking the record also clears it, so the details of one start serve one finish.
    const AttackOnBoss attack = std::exchange(player.Record<AttackOnBoss>(), {});
    EndBattle(player, protocol::BattleModeFleetBoss, attack.difficulty);
    const Fleet* fleet = FleetOf(player);
    // After a change of fleet, the damage must not hit the new fleet's boss, so there is no hunt
    // in that case.
    Hunt* hunt = fleet && fleet->Id() == attack.fleetId ? &HuntOf(player.world, *fleet) : nullptr;
    // HuntOf may just have begun a new period. An attack started in period 5 and finished in
    // period 6 hurts no boss.
    if (request.dmg() > 0 && hunt && hunt->period == attack.period) {
        Hurt(player.world, *fleet, attack.difficulty, player.Id(), request.dmg(), attack.team);
        // Remembered for AwardForPastBosses, so the award comes when the period is over.
        hunt->bosses.at(attack.difficulty).attacksOfPlayers[player.Id()].push_back(request.dmg());
    } else if (request.dmg() > 0) {
        // The boss is out of reach, so the player gets his award at once instead of losing it.
        AddAward(player, attack.difficulty, request.dmg());
    }
    Did(player, FinishedBattle{protocol::BattleModeFleetBoss, attack.difficulty, false, 0});
}

// --- Boxes

void OpenBox(Player& player, const protocol::FleetBossRewardReqMsg& request, protocol::FleetBossRewardAckMsg& answer) {
    auto& awards = player.Record<BossAwards>().waiting;
    // Awards have no id; difficulty and damage identify them. If several are equal, it makes no
    // difference which one is taken.
    const auto award = std::ranges::find_if(awards, [&](const protocol::FleetBossAward& one) {
        return one.boss_lv() == request.boss_lv() && one.dmg() == static_cast<uint64_t>(request.dmg());
    });
    if (award == awards.end()) Refuse(protocol::RcNotFound, "no such box waits for the player");
    const auto* box = fleet_boss_reward_raw::GetFleetBossRewardInfo(award->boss_lv(), award->dmg());
    // Refused before the award is erased, so it keeps waiting for the player.
    if (!box) Refuse(protocol::RcConfig, "no box is for {} damage", award->dmg());
    answer.set_boss_reward_cfg_id(box->id);
    answer.set_boss_difficulty(award->boss_lv());
    // Erased only after its last use, because the iterator is invalid from here on.
    awards.erase(award);

    Dice& dice = player.world.Dice();
    Items goods;
    // Each draw is independent, so the same item can come up more than once.
    for (int left = dice.Between(box->item_num_min, box->item_num_max); left > 0; --left)
        goods.push_back(DrawFromPool(dice, box->item_pool_id));
    const Granted granted = Grant(player, goods, protocol::IcsFleetBossRewardReq);
    granted.ListItems(*answer.mutable_rewards());
    // Crew members are listed in a field of their own, in addition to the rewards.
    for (const protocol::CrewInfo& crew : granted.crews) *answer.add_crew_infos() = crew;
}

void DropAwardsWithoutBoss(Player& player) {
    // An update may have removed a difficulty, and its waiting awards go with it.
    DropWhereRowIsGone<fleet_boss_raw>(player.Record<BossAwards>().waiting, &protocol::FleetBossAward::boss_lv);
}

// Ignores the online time that the client reports, because the server knows it.
void HearOnlineTime(Player&, const protocol::ClientCalcOnlineTimeNtfMsg&) {}

GATHERED(Handlers& handlers) {
    handlers.Add(TellBosses);
    handlers.Add(TellBossRanks);
    handlers.Add(StartAttack);
    handlers.Add(FinishAttack);
    handlers.Add(OpenBox);
    handlers.Add(HearOnlineTime);
    handlers.onLoad.Add(DropAwardsWithoutBoss);
}

}  // namespace
}  // namespace sandbox
