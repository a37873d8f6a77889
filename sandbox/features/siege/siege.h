// Sieges between two fleets: declarations shared by this folder.
#pragma once

#include "protocol/fleet_battle/fleet_battle_defence.pb.h"
#include "protocol/fleet_battle/fleet_battle_stages.pb.h"
#include "protocol/raid/defence_team.pb.h"
#include "rules/siege_rules.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/fleet/fleet.h"

struct fleet_pvp_opentime_raw;
struct fleet_pvp_route_raw;

namespace sandbox {

using SiegeStage = protocol::FleetBattleStageType;
using SiegeTeam = google::protobuf::RepeatedPtrField<protocol::FleetBattleTeam>;
using SlotDefence =
    protocol::FleetBattlePrepareStageBuildingDefenceInfo::FleetBattlePrepareStageBuildingSlotDefenceInfo;
using SlotLock = protocol::FleetBattlePrepareStageBuildingLockInfo::FleetBattlePrepareStageBuildingSlotLockInfo;
using BeatenSlot = protocol::FleetBattleBattleStageRouteBeAtkedInfo::FleetBattleBattleStageBuildingSlotBeAtkInfo;
using SiegeMember = protocol::FleetBattleBattleStageFleetMemberInfo;

// --- Seasons
struct SiegeSeason {
    int number = 1;
    int map = 0;
    uint32_t begin = 0;
    const fleet_pvp_opentime_raw* times = nullptr;

    SiegeStage StageAt(uint32_t time) const;
    uint32_t BeginOf(SiegeStage stage) const;
};
SiegeSeason SiegeNow();

// --- Stored data
struct SiegeTower {
    std::vector<SlotDefence> defences;
    std::vector<SlotLock> locks;
    std::vector<BeatenSlot> beaten;
    FIELDS(defences, locks, beaten)
};

struct SiegeAttack {
    int tower = 0;
    BeatenSlot slot;
    uint32_t begin = 0;
    FIELDS(tower, slot, begin)
};

struct SiegeClaims {
    std::set<uint32_t> points, tasks;
    FIELDS(points, tasks)
};

struct SiegeFleet {
    int id = 0;
    std::map<int, SiegeTower> towers;
    std::map<uint64_t, protocol::FleetBattlePrepareStagePlayerReserveDefenceInfo> reserves;

    bool isMatched = false;
    int opponent = 0;  // 0 if none was found
    protocol::MatchStageQueryFleetInfo asMatched;

    int points = 0;
    std::map<uint64_t, SiegeMember> members;  // without tasks; DescribeMember adds them
    std::map<uint64_t, SiegeAttack> attacks;
    std::vector<protocol::FleetBattleBattleStageFleetRouteRecordInfo> records;  // battles at this fleet's towers

    bool isOver = false;  // true when the siege has ended and the fleet's cups are updated
    std::map<uint64_t, SiegeClaims> claims;
    FIELDS(id, towers, reserves, isMatched, opponent, asMatched, points, members, attacks, records, isOver, claims)
};

struct Sieges {
    static constexpr char kName[] = "sieges";
    int season = 0;
    std::map<int, SiegeFleet> fleets;
    std::map<int, int> lastOpponents;  // by fleet: its last opponent, which it does not meet again in the next season
    FIELDS(season, fleets, lastOpponents)
};

// --- Updates
struct FleetInSiege {
    SiegeSeason season;
    SiegeStage stage;
    SiegeFleet& own;
    SiegeFleet* opponent;  // null if the fleet has no opponent
};
// Refuses unless the siege is in a stage from `first` to `last`. If `first` is FbstMatch or later, also refuses fleets
// without an opponent, and players who joined after the matching.
FleetInSiege SiegeOf(Player& player, SiegeStage first, SiegeStage last);
FleetInSiege SiegeOfPreparation(Player& player, SiegeStage last);

// LetMembersDefend and LetMembersAttack return the time of the next action of a simulated member.
uint32_t LetMembersDefend(World& world, const SiegeSeason& season, SiegeFleet& fleet, uint32_t until);
uint32_t LetMembersAttack(World& world, const SiegeSeason& season, std::map<int, SiegeFleet>& fleets, uint32_t until);

void MatchFleet(World& world, const SiegeSeason& season, Sieges& sieges, SiegeFleet& fleet);
// Returns whether the player was a member when the fleet got its opponent.
bool WasMatchedWith(const SiegeFleet& fleet, uint64_t playerId);

// --- Towers
std::vector<const fleet_pvp_route_raw*> TowersOf(const SiegeSeason& season);
const fleet_pvp_route_raw& TowerOrRefuse(const SiegeSeason& season, uint32_t id, uint32_t slot);
int SlotsOf(const fleet_pvp_route_raw& tower);
// Returns the tower's row of fleet_pvp_attribute_pool, which limits the ships that may fight there, or 0.
int AttributeOf(const SiegeSeason& season, const fleet_pvp_route_raw& tower);
bool HasFallen(const SiegeFleet& fleet, int tower);
bool CanBeAttacked(const SiegeFleet& fleet, const fleet_pvp_route_raw& tower);
const SlotDefence* DefenceAt(const SiegeFleet& fleet, int tower, uint32_t slot);
bool IsBeaten(const SiegeFleet& fleet, int tower, uint32_t slot);
int TeamsOf(const SiegeFleet& fleet, std::optional<uint64_t> member = {});  // number of defending teams

SiegeSide WinnerOf(const SiegeSeason& season, const SiegeFleet& own, const SiegeFleet& opponent);  // who is winning now

// --- Teams
bool MayFightAt(const SiegeSeason& season, const fleet_pvp_route_raw& tower, const protocol::ShipInfo& ship);
SiegeTeam ToSiegeTeam(const protocol::PvpDefenceTeam& team);
void RefuseBarredShips(const SiegeSeason& season, const fleet_pvp_route_raw& tower, const SiegeTeam& team);
SiegeTeam TeamOfRequest(Player& player, const Team& team, const std::set<uint32_t>& used);

// --- Attacks. These also send the notifications.
void BeginAttack(World& world, SiegeFleet& own, const SiegeAttack& attack);  // raises the member's attack count
void EndAttack(World& world, SiegeFleet& own, SiegeFleet& opponent, const SiegeAttack& attack, bool wins,
               uint32_t time);
bool IsUnderWay(const SiegeAttack& attack, uint32_t time);  // an unfinished attack ends after an hour
bool HasAttacked(const SiegeFleet& own, uint64_t member, int tower, uint32_t slot);

// --- Notifications to the fleet's members
template <class Notice>
void TellFleet(World& world, const SiegeFleet& siege, const Notice& notice) {
    if (const Fleet* fleet = FindFleet(world, siege.id))
        for (const FleetMember& member : fleet->members)
            if (Player* player = world.FindPlayer(member.player_id())) player->SendAfterAnswer(notice);
}
void TellDefences(World& world, const SiegeFleet& fleet, int tower);
void TellLocks(World& world, const SiegeFleet& fleet, int tower);

protocol::FleetRouteDefenceInfo DescribeDefences(const SiegeFleet& fleet, int tower);
protocol::FleetRouteLockInfo DescribeLocks(const SiegeFleet& fleet, int tower);
protocol::FleetBattleBattleStageRouteBeAtkedInfo DescribeBeaten(const SiegeFleet& fleet, int tower);
// Mails members their earned but unclaimed rewards.
void MailRestOfSiege(World& world, const SiegeSeason& season, SiegeFleet& own, const SiegeFleet& opponent);
SiegeMember DescribeMember(World& world, const SiegeFleet& fleet, uint64_t id);  // includes the member's tasks

}  // namespace sandbox
