// At the end of the preparation, each fleet with enough teams gets an opponent with a similar number of cups.
#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/profile/player_cards.h"
#include "sandbox/features/siege/siege.h"

namespace sandbox {
namespace {

// Reserves a free slot at a tower where all ships of the team may fight, or returns null.
SlotDefence* TakeFreePlace(const SiegeSeason& season, SiegeFleet& siege, const SiegeTeam& team) {
    // Towers are tried in the order of TowersOf and slots upwards from 0, so the first fit wins. A
    // tower that bars even one ship of the team is skipped as a whole.
    for (const fleet_pvp_route_raw* tower : TowersOf(season)) {
        const auto mayFight = [&](const auto& entry) { return MayFightAt(season, *tower, entry.ship()); };
        if (!std::ranges::all_of(team, mayFight)) continue;
        for (uint32_t slot = 0; slot < static_cast<uint32_t>(SlotsOf(*tower)); ++slot) {
            if (DefenceAt(siege, tower->id, slot)) continue;
            // The new entry holds only its slot. CallReserves fills in the player, the team and
            // the power through the returned pointer.
            SlotDefence& defence = siege.towers[tower->id].defences.emplace_back();
            defence.set_slot(slot);
            return &defence;
        }
    }
    return nullptr;
}

void CallReserves(const SiegeSeason& season, SiegeFleet& siege) {
    for (const auto& [id, reserve] : siege.reserves) {
        // An empty team is sorted out first, because all_of is true for no ships and the team
        // would take a slot with nothing to defend it.
        SlotDefence* defence = reserve.team().empty() ? nullptr : TakeFreePlace(season, siege, reserve.team());
        // A reserve without a fitting free slot stays in siege.reserves and defends nothing.
        if (!defence) continue;
        defence->set_player_id(id);
        *defence->mutable_team() = reserve.team();
        defence->set_total_power(reserve.total_power());
    }
}

// Leaves out new members who still fight for their old fleet.
protocol::MatchStageQueryFleetInfo DescribeForOpponent(World& world, const Fleet& fleet) {
    protocol::MatchStageQueryFleetInfo info;
    *info.mutable_fleet() = DescribeBriefly(world, fleet);
    for (const FleetMember& member : fleet.members) {
        const auto fightsElsewhere = [&](const auto& entry) {
            return WasMatchedWith(entry.second, member.player_id());
        };
        // The snapshots of all fleets are searched. This fleet's own one is not filled yet,
        // because CloseDefences assigns it after this function returns, so it excludes nobody
        // here.
        if (std::ranges::any_of(world.Record<Sieges>().fleets, fightsElsewhere)) continue;
        protocol::PlayerBriefInfo brief;
        // The player's record comes first, then the card of an extra. A member with neither is
        // still listed, with the id and an empty brief.
        if (Player* player = world.FindPlayer(member.player_id())) brief = CardOf(*player).brief();
        else if (const auto card = CardOfExtra(world, member.player_id())) brief = card->brief();
        auto& entry = *info.add_members();
        entry.set_player_id(member.player_id());
        *entry.mutable_icon() = brief.icon();
        *entry.mutable_role_info() = brief.role_info();
    }
    return info;
}

// Ends the preparation of the fleet's defence. Returns whether it has enough teams to take part in the siege.
bool CloseDefences(World& world, const SiegeSeason& season, SiegeFleet& siege) {
    // Set before the checks, so that a fleet that fails them is not tried again, neither by
    // GoOnUntil nor as a possible opponent.
    siege.isMatched = true;
    const Fleet* fleet = FindFleet(world, siege.id);
    if (!fleet) return false;
    // The simulated members go first, up to the end of the preparation, and the reserves then fill
    // what is left. The snapshot comes last; later stages read members and cups from it, not from
    // the live fleet.
    LetMembersDefend(world, season, siege, season.BeginOf(protocol::FbstMatch));
    CallReserves(season, siege);
    for (auto& [id, tower] : siege.towers) tower.locks.clear();
    siege.asMatched = DescribeForOpponent(world, *fleet);
    return TeamsOf(siege) >= SystemConfig::FleetSiegeEnterPlayerNum;
}

// Returns the ids of possible opponents, those with the most similar cups first.
std::vector<int> PossibleOpponents(World& world, const Sieges& sieges, const SiegeFleet& siege) {
    const auto last = sieges.lastOpponents.find(siege.id);
    std::vector<std::pair<int, int>> found;
    for (const auto& [id, fleet] : AllFleets(world)) {
        // A fleet without an entry in this season's sieges is a candidate too. MatchFleet creates
        // its entry.
        const auto known = sieges.fleets.find(id);
        const bool isTaken = known != sieges.fleets.end() && known->second.isMatched;
        const bool isLast = last != sieges.lastOpponents.end() && last->second == id;
        if (id == siege.id || isTaken || isLast || std::ssize(fleet.members) < SystemConfig::FleetSiegeEnterPlayerNum)
            continue;
        // Pairs sort by distance, then by id. With 1200 own cups, fleet 7 with 1150 and fleet 3
        // with 1250 are both 50 away, so fleet 3 comes first.
        found.emplace_back(std::abs(fleet.info.fleet_battle_cup() - siege.asMatched.fleet().fleet_battle_cup()), id);
    }
    std::ranges::sort(found);
    std::vector<int> ids;
    for (const auto& [distance, id] : found) ids.push_back(id);
    return ids;
}

void LoadFleets(Player& player, const protocol::LoadFBMatchStageFleetInfoReqMsg&,
                protocol::LoadFBMatchStageFleetInfoAckMsg& answer) {
    // Asking for the match stage or later makes SiegeOf refuse a fleet without an opponent, so the
    // pointer below is not null.
    const FleetInSiege siege = SiegeOf(player, protocol::FbstMatch, protocol::FbstFinish);
    *answer.mutable_fleet_info() = siege.own.asMatched;
    *answer.mutable_op_fleet_info() = siege.opponent->asMatched;
    for (const fleet_pvp_route_raw* tower : TowersOf(siege.season)) {
        *answer.add_route_defence_infos() = DescribeDefences(siege.own, tower->id);
        *answer.add_op_route_defence_infos() = DescribeDefences(*siege.opponent, tower->id);
    }
}

GATHERED(Handlers& handlers) { handlers.Add(LoadFleets); }

}  // namespace

bool WasMatchedWith(const SiegeFleet& fleet, uint64_t playerId) {
    // Looks at the snapshot taken at matching. Someone who joined later is not in it, and a fleet
    // that is not closed yet matches nobody.
    const auto& members = fleet.asMatched.members();
    return std::ranges::count(members, playerId, &protocol::MatchStageQueryFleetMemberInfo::player_id) > 0;
}

void MatchFleet(World& world, const SiegeSeason& season, Sieges& sieges, SiegeFleet& siege) {
    if (!CloseDefences(world, season, siege)) return;
    for (const int id : PossibleOpponents(world, sieges, siege)) {
        // May insert an entry into the map while `siege` refers to another one. This works because
        // std::map leaves its existing elements in place.
        SiegeFleet& other = sieges.fleets[id];
        other.id = id;
        // A candidate with too few teams stays marked as matched, and the next closest is tried.
        // If none is left, siege.opponent remains 0, which means no opponent.
        if (!CloseDefences(world, season, other)) continue;
        siege.opponent = other.id;
        other.opponent = siege.id;
        return;
    }
}

}  // namespace sandbox
