/*
 * Looks up the towers of a season's map, judges the state of a fleet's towers and turns that state
 * into messages. Fixed facts, such as slots and predecessors, come from config rows, while
 * defences, locks and beaten slots come from SiegeFleet::towers, which is read but not changed
 * here. Those per-tower reads go through StateOf, so a tower without an entry counts as untouched.
 * The Tell functions send the complete current list of one tower, so a caller must store its
 * change before calling them.
 */
#include "base/entries.h"
#include "config/fleet_pvp_attribute_pool_raw.h"
#include "config/fleet_pvp_route_raw.h"
#include "items/battle_ships.h"
#include "items/ship_item_data.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "sandbox/features/siege/siege.h"

namespace sandbox {
namespace {

// Uses find because a query must not add an entry to the map. The reference points into the
// fleet's map or to the shared empty tower, so it must not outlive the fleet's entry.
const SiegeTower& StateOf(const SiegeFleet& fleet, int tower) {
    static const SiegeTower kUntouched;
    const auto found = fleet.towers.find(tower);
    return found == fleet.towers.end() ? kUntouched : found->second;
}

}  // namespace

std::vector<const fleet_pvp_route_raw*> TowersOf(const SiegeSeason& season) {
    std::vector<const fleet_pvp_route_raw*> towers;
    for (const fleet_pvp_route_raw* tower : fleet_pvp_route_raw::GetDataList())
        if (tower->rotation_id == season.map) towers.push_back(tower);
    return towers;
}

const fleet_pvp_route_raw& TowerOrRefuse(const SiegeSeason& season, uint32_t id, uint32_t slot) {
    const auto& tower = RowOrRefuse<fleet_pvp_route_raw>(id, protocol::RcFbrouteId);
    if (tower.rotation_id != season.map) Refuse(protocol::RcFbrotationId, "tower {} stands on another map", id);
    // Slots count from 0: a building with team_num 3 accepts 0, 1 and 2.
    if (slot >= static_cast<uint32_t>(SlotsOf(tower)))
        Refuse(protocol::RcFbbuildingOverMaxSlot, "tower {} has no slot {}", id, slot);
    return tower;
}

int SlotsOf(const fleet_pvp_route_raw& tower) { return Need(tower.Building_Ref(), "building of the tower").team_num; }

// The dice are seeded from season and tower alone, so the draw can be repeated instead of stored.
// Season 2 and tower 15 give the seed 200,021. A change to the pool's rows or weights during a
// season can change the result.
int AttributeOf(const SiegeSeason& season, const fleet_pvp_route_raw& tower) {
    std::vector<int> ids, weights;
    for (const fleet_pvp_attribute_pool_raw* row : fleet_pvp_attribute_pool_raw::GetDataList())
        if (row->pool_id == Need(tower.Building_Ref(), "building of the tower").pool_id && row->weight > 0) {
            // Both lists grow together, because the index drawn from the weights selects the id.
            ids.push_back(row->id);
            weights.push_back(row->weight);
        }
    Dice dice{static_cast<uint64_t>(season.number) * 100'003 + static_cast<uint64_t>(tower.id)};
    return ids.empty() ? 0 : ids[dice.Weighted(weights)];
}

// Compares the number of beaten entries with the number of slots, so a slot must be listed only
// once. An id without a row has not fallen.
bool HasFallen(const SiegeFleet& fleet, int tower) {
    const fleet_pvp_route_raw* row = fleet_pvp_route_raw::GetData(tower);
    return row && std::ssize(StateOf(fleet, tower).beaten) >= SlotsOf(*row);
}

// One fallen predecessor is enough, and a tower without predecessors is open from the start.
bool CanBeAttacked(const SiegeFleet& fleet, const fleet_pvp_route_raw& tower) {
    return tower.pre_route_id.empty() ||
           std::ranges::any_of(tower.pre_route_id, [&](int before) { return HasFallen(fleet, before); });
}

// The pointer leads into the stored vector, so adding or removing defences may invalidate it.
const SlotDefence* DefenceAt(const SiegeFleet& fleet, int tower, uint32_t slot) {
    const auto& defences = StateOf(fleet, tower).defences;
    return FindEntry(defences, slot, &SlotDefence::slot);
}

bool IsBeaten(const SiegeFleet& fleet, int tower, uint32_t slot) {
    return std::ranges::count(StateOf(fleet, tower).beaten, slot, &BeatenSlot::slot) > 0;
}

int TeamsOf(const SiegeFleet& fleet, std::optional<uint64_t> member) {
    int64_t count = 0;
    for (const auto& [id, tower] : fleet.towers)
        count += std::ranges::count_if(tower.defences,
                                       [&](const SlotDefence& one) { return !member || one.player_id() == *member; });
    return static_cast<int>(count);
}

bool MayFightAt(const SiegeSeason& season, const fleet_pvp_route_raw& tower, const protocol::ShipInfo& ship) {
    const auto* attribute = fleet_pvp_attribute_pool_raw::GetData(AttributeOf(season, tower));
    // A tower without an attribute row, or whose row has no limitation, admits every ship.
    const auto* limitation = attribute ? attribute->Limit_Ref() : nullptr;
    return !limitation || IsShipAvailable(*limitation, ShipItemData(std::make_shared<protocol::ShipInfo>(ship)));
}

SiegeTeam ToSiegeTeam(const protocol::PvpDefenceTeam& team) {
    SiegeTeam entries;
    for (const auto& place : team.defence()) {
        protocol::FleetBattleTeam& entry = *entries.Add();
        entry.set_idx(place.idx());
        *entry.mutable_ship() = place.ship();
        *entry.mutable_crews() = place.crews();
    }
    return entries;
}

// --- Data for the client

protocol::FleetRouteDefenceInfo DescribeDefences(const SiegeFleet& fleet, int tower) {
    protocol::FleetRouteDefenceInfo info;
    info.set_route_cfg_id(static_cast<uint32_t>(tower));
    const auto& defences = StateOf(fleet, tower).defences;
    info.mutable_building_defence()->mutable_infos()->Assign(defences.begin(), defences.end());
    return info;
}

protocol::FleetRouteLockInfo DescribeLocks(const SiegeFleet& fleet, int tower) {
    protocol::FleetRouteLockInfo info;
    info.set_route_cfg_id(static_cast<uint32_t>(tower));
    const auto& locks = StateOf(fleet, tower).locks;
    info.mutable_building_lock_info()->mutable_lock_infos()->Assign(locks.begin(), locks.end());
    return info;
}

protocol::FleetBattleBattleStageRouteBeAtkedInfo DescribeBeaten(const SiegeFleet& fleet, int tower) {
    protocol::FleetBattleBattleStageRouteBeAtkedInfo info;
    info.set_route_cfg_id(static_cast<uint32_t>(tower));
    const auto& beaten = StateOf(fleet, tower).beaten;
    info.mutable_infos()->Assign(beaten.begin(), beaten.end());
    return info;
}

// Reaches the members of `fleet` only; the opponent needs its own call.
void TellDefences(World& world, const SiegeFleet& fleet, int tower) {
    protocol::UpdateFBPrepareStageRouteDefenceInfoNtfMsg notice;
    *notice.mutable_route_defence_info() = DescribeDefences(fleet, tower);
    TellFleet(world, fleet, notice);
}

void TellLocks(World& world, const SiegeFleet& fleet, int tower) {
    protocol::UpdateFBPrepareStageRouteLockNtfMsg notice;
    *notice.mutable_route_lock_info() = DescribeLocks(fleet, tower);
    TellFleet(world, fleet, notice);
}

}  // namespace sandbox
