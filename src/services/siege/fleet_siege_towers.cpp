/*
 * Stores the towers' defences, beaten slots, battle records and locks as protobuf lists and
 * answers questions about them by searching these lists. Updates put towers in by route_cfg_id,
 * and slots are found by their slot number, not by their place in a list. Many getters return
 * pointers into the stored lists, so callers must not keep them across an update or after the data
 * is dropped. Locks are also judged by the server's time, so their answers change without an
 * update.
 */
#include "services/siege/fleet_siege_towers.h"

#include <set>

#include "base/entries.h"
#include "config/fleet_pvp_route_raw.h"
#include "framework/time_manager.h"
#include "rules/siege_rules.h"

namespace {

template <class List, class Condition>
int CountIf(const List& list, Condition condition) {
    return static_cast<int>(std::ranges::count_if(list, condition));
}

// has_ship() is tested first, because an unset ship reads as id 0 and would otherwise match a
// search for 0.
bool HasShip(const FleetBattleTeams& team, int shipId) {
    return std::ranges::any_of(team, [=](const protocol::FleetBattleTeam& entry) {
        return entry.has_ship() && entry.ship().id() == static_cast<uint32_t>(shipId);
    });
}

}  // namespace

// An empty list and a list of nulls both count as having no ship.
bool HasNoShip(const ShipItemList& team) {
    return std::ranges::none_of(team, [](const auto& ship) { return ship != nullptr; });
}

// An entry may exist for an empty position, so the entries' ships are tested and not the size of
// the list.
bool HasNoShip(const FleetBattleTeams& team) {
    return std::ranges::none_of(team, &protocol::FleetBattleTeam::has_ship);
}

// --- Defences

void FleetTowerDefInfoListData::Update(const Tower& tower) { PutEntry(mProto, &Tower::route_cfg_id, tower); }

// Towers that are missing from the message keep their stored entries.
void FleetTowerDefInfoListData::Update(const Towers& towers) {
    for (const Tower& tower : towers) Update(tower);
}

// Gives write access to the stored tower, which the requests use to edit its slots. Null if the
// tower has no entry.
protocol::FleetRouteDefenceInfo* FleetTowerDefInfoListData::GetTowerData(int towerCid) {
    return FindEntry(mProto, static_cast<uint32_t>(towerCid), &Tower::route_cfg_id);
}

const protocol::FleetRouteDefenceInfo* FleetTowerDefInfoListData::GetTowerData(int towerCid) const {
    return FindEntry(mProto, static_cast<uint32_t>(towerCid), &Tower::route_cfg_id);
}

// An unknown tower and a tower without defences both give an empty list.
std::vector<const FleetTowerDefInfoListData::Slot*> FleetTowerDefInfoListData::GetDefenceInfoByTowerCid(
    int towerCid) const {
    std::vector<const Slot*> slots;
    if (const Tower* tower = GetTowerData(towerCid))
        for (const Slot& slot : tower->building_defence().infos()) slots.push_back(&slot);
    return slots;
}

// With slots 2 and 5 stored, slotIndex 5 finds the second entry and slotIndex 1 finds nothing,
// although the list has an element at index 1.
const FleetTowerDefInfoListData::Slot* FleetTowerDefInfoListData::GetDefenceInfoByTowerCidAndSlotIdx(
    int towerCid, int slotIndex) const {
    const Tower* tower = GetTowerData(towerCid);
    return tower ? FindEntry(tower->building_defence().infos(), static_cast<uint32_t>(slotIndex), &Slot::slot)
                 : nullptr;
}

// Counts stored slots without looking at their teams, so a dismissed slot must be erased to lower
// the count.
int FleetTowerDefInfoListData::GetDeployedDefenceTeamCountByTowerCid(int towerCid) const {
    const Tower* tower = GetTowerData(towerCid);
    return tower ? tower->building_defence().infos_size() : 0;
}

int FleetTowerDefInfoListData::GetDeployedDefenceTeamCount() const {
    int count = 0;
    for (const Tower& tower : mProto) count += tower.building_defence().infos_size();
    return count;
}

// Counts slots, not towers: a player with two slots in one tower and one in another gets 3, while
// GetPlayerDeplyedTowerIdList returns two towers.
int FleetTowerDefInfoListData::GetPlayerDeployedDefenceTeamCount(uint64_t playerId) const {
    int count = 0;
    for (const Tower& tower : mProto)
        count +=
            CountIf(tower.building_defence().infos(), [=](const Slot& slot) { return slot.player_id() == playerId; });
    return count;
}

// The set removes duplicates and sorts the ids in ascending order.
std::vector<int> FleetTowerDefInfoListData::GetPlayerDeployedShipIdList(uint64_t playerId) const {
    std::set<int> ids;
    for (const Tower& tower : mProto)
        for (const Slot& slot : tower.building_defence().infos())
            if (slot.player_id() == playerId)
                for (const auto& entry : slot.team()) ids.insert(static_cast<int>(entry.ship().id()));
    return {ids.begin(), ids.end()};
}

std::vector<int> FleetTowerDefInfoListData::GetPlayerDeplyedTowerIdList(uint64_t playerId) const {
    std::set<int> ids;
    // One slot of the player is enough to list the tower, so the search stops at the first.
    for (const Tower& tower : mProto)
        if (FindEntry(tower.building_defence().infos(), playerId, &Slot::player_id))
            ids.insert(static_cast<int>(tower.route_cfg_id()));
    return {ids.begin(), ids.end()};
}

// nullopt means that the slot or the ship was not found, while a ship without crew gives an empty
// vector. The crews are copied, so the result stays valid after an update.
std::optional<std::vector<protocol::CrewInfo>> FleetTowerDefInfoListData::GetCrewInfosByTowerCidAndSlotIdx(
    int towerCid, int slot, int shipId) const {
    if (const Slot* defence = GetDefenceInfoByTowerCidAndSlotIdx(towerCid, slot))
        for (const auto& entry : defence->team())
            if (entry.ship().id() == static_cast<uint32_t>(shipId))
                return std::vector<protocol::CrewInfo>(entry.crews().begin(), entry.crews().end());
    return std::nullopt;
}

// Player and ship must match in the same slot, so an equal ship id in another player's team is not
// taken. The first match wins, and without one a default Place is returned.
FleetTowerDefInfoListData::Place FleetTowerDefInfoListData::GetDefenceInfoByPlayerIdAndShipId(uint64_t playerId,
                                                                                              int shipId) const {
    for (const Tower& tower : mProto)
        for (const Slot& slot : tower.building_defence().infos())
            if (slot.player_id() == playerId && HasShip(slot.team(), shipId))
                return {static_cast<int>(tower.route_cfg_id()), &slot};
    return {};
}

// Tells whether the chosen team equals the stored one position by position. The player id is not
// used; the slot alone decides.
bool FleetTowerDefInfoListData::CheckDeployTeamSame(int towerCid, int slot, uint64_t /*playerId*/,
                                                    const ShipItemList& team) const {
    const Slot* defence = GetDefenceInfoByTowerCidAndSlotIdx(towerCid, slot);
    // Without a stored defence, only a team without ships is the same.
    if (!defence) return HasNoShip(team);
    std::vector<const protocol::FleetBattleTeam*> stored;
    for (const auto& entry : defence->team()) stored.push_back(&entry);
    // The stored entries may be in another order than their positions, so they are sorted by idx
    // first. Ship 20 at idx 1 followed by ship 10 at idx 0 then equals the team 10, 20. Pointers
    // are sorted because the stored data is const here.
    std::ranges::stable_sort(stored, {}, &protocol::FleetBattleTeam::idx);
    // Lengths are compared too, so the stored team needs an entry for each position of team. An
    // empty position counts as id 0 on both sides: an unset ship reads as 0, and a null ship is
    // turned into 0.
    return std::ranges::equal(stored, team, [](const auto* entry, const auto& ship) {
        return entry->ship().id() == (ship ? static_cast<uint32_t>(ship->Id()) : 0);
    });
}

// True if neither the stored slot nor the chosen team has a ship, so that a dismissal would change
// nothing.
bool FleetTowerDefInfoListData::CheckDoubleDismiss(int towerCid, int slot, const ShipItemList& team) const {
    const Slot* defence = GetDefenceInfoByTowerCidAndSlotIdx(towerCid, slot);
    return (!defence || HasNoShip(defence->team())) && HasNoShip(team);
}

// --- Beaten slots

void FleetTowerBeAtkInfoListData::Update(const Tower& tower) {
    PutEntry(*mProto.mutable_routes_be_atked_infos(), &Tower::route_cfg_id, tower);
}

void FleetTowerBeAtkInfoListData::Update(const protocol::FleetBattleBattleStageRouteBeAtkedInfos& towers) {
    for (const Tower& tower : towers.routes_be_atked_infos()) Update(tower);
}

// A tower has fallen when it has at least as many beaten slots as its building has teams: with
// team_num 3, two entries give false and three give true. A tower without an entry, a config row
// or a building has not fallen.
bool FleetTowerBeAtkInfoListData::IsTowerBeAtkFall(int towerCid) const {
    const Tower* tower =
        FindEntry(mProto.routes_be_atked_infos(), static_cast<uint32_t>(towerCid), &Tower::route_cfg_id);
    const auto* row = fleet_pvp_route_raw::GetData(towerCid);
    const auto* building = row ? row->Building_Ref() : nullptr;
    return tower && building && tower->infos_size() >= building->team_num;
}

const FleetTowerBeAtkInfoListData::Slot* FleetTowerBeAtkInfoListData::GetBeAttackedInfoByTowerCidAndSlotIdx(
    int towerCid, int slot) const {
    for (const Tower& tower : mProto.routes_be_atked_infos())
        if (tower.route_cfg_id() == static_cast<uint32_t>(towerCid))
            if (const Slot* beaten = FindEntry(tower.infos(), static_cast<uint32_t>(slot), &Slot::slot)) return beaten;
    return nullptr;
}

// Duplicates are kept, unlike in GetPlayerDeployedShipIdList: a ship that is in two of the
// player's entries is returned twice. Empty positions are skipped.
std::vector<int> FleetTowerBeAtkInfoListData::GetBeAttackedShipsIdByPlayer(uint64_t playerId) const {
    std::vector<int> ids;
    for (const Tower& tower : mProto.routes_be_atked_infos())
        for (const Slot& slot : tower.infos())
            if (slot.player_id() == playerId)
                for (const auto& entry : slot.team())
                    if (entry.has_ship()) ids.push_back(static_cast<int>(entry.ship().id()));
    return ids;
}

int FleetTowerBeAtkInfoListData::GetBeAttackedTimesByPlayer(uint64_t playerId) const {
    int times = 0;
    for (const Tower& tower : mProto.routes_be_atked_infos())
        times += CountIf(tower.infos(), [=](const Slot& slot) { return slot.player_id() == playerId; });
    return times;
}

// --- Battles

std::vector<const FleetTowerRecordData::Record*> FleetTowerRecordData::GetRecords(int towerCid) const {
    std::vector<const Record*> records;
    for (const Record& record : mProto.records())
        if (record.route_cfg_id() == towerCid) records.push_back(&record);
    return records;
}

// Each record holds both players, and defence_win decides which of them gets the win. If player 5
// is the fleet_member, player 9 the op_fleet_member and defence_win is false, the record counts as
// an attack win for 9 and as nothing for 5.
int FleetTowerRecordData::GetPlayerTotalDefenceWinTimes(uint64_t playerId) const {
    return CountIf(mProto.records(),
                   [=](const Record& one) { return one.defence_win() && one.fleet_member() == playerId; });
}

int FleetTowerRecordData::GetPlayerTotalAttackWinTimes(uint64_t playerId) const {
    return CountIf(mProto.records(),
                   [=](const Record& one) { return !one.defence_win() && one.op_fleet_member() == playerId; });
}

// --- Locks

void FleetSiegeTowerLockData::Update(const Tower& tower) { PutEntry(mProto, &Tower::route_cfg_id, tower); }

// Expired locks stay in the list but are treated as absent. A lock that started at second 1000 is
// live while now is below 1000 + kSecondsOfSiegeLock, and is gone at exactly that second. The
// 64-bit signed time keeps the difference negative, not huge, if the start lies slightly ahead of
// now, so such a lock is live.
const FleetSiegeTowerLockData::Lock* FleetSiegeTowerLockData::FindLiveLock(int towerCid, int slot) const {
    const Tower* tower = FindEntry(mProto, static_cast<uint32_t>(towerCid), &Tower::route_cfg_id);
    const Lock* lock =
        tower ? FindEntry(tower->building_lock_info().lock_infos(), static_cast<uint32_t>(slot), &Lock::slot) : nullptr;
    const int64_t now = ServerNow();
    return lock && now - lock->lock_start_ts() < kSecondsOfSiegeLock ? lock : nullptr;
}

// Not the opposite of IsLockedByMe: both are false for a slot that is free or whose lock has
// expired.
bool FleetSiegeTowerLockData::IsLockedByOthers(uint64_t playerId, int towerCid, int slot) const {
    const Lock* lock = FindLiveLock(towerCid, slot);
    return lock && lock->player_id() != playerId;
}

bool FleetSiegeTowerLockData::IsLockedByMe(uint64_t playerId, int towerCid, int slot) const {
    const Lock* lock = FindLiveLock(towerCid, slot);
    return lock && lock->player_id() == playerId;
}

// Returns 0 if the slot is free or locked by another player.
int64_t FleetSiegeTowerLockData::GetLockedStartTime(uint64_t playerId, int towerCid, int slot) const {
    return IsLockedByMe(playerId, towerCid, slot) ? FindLiveLock(towerCid, slot)->lock_start_ts() : 0;
}

// Stores the player's own lock as soon as the request is accepted, without waiting for a
// notification. The start is taken from ServerNow(), the same clock that FindLiveLock compares it
// with.
void FleetSiegeTowerLockData::SetLocked(uint64_t playerId, int towerCid, int slot) {
    Tower* tower = FindEntry(mProto, static_cast<uint32_t>(towerCid), &Tower::route_cfg_id);
    // A new tower entry needs its route_cfg_id at once, because later lookups find it only by
    // that.
    if (!tower) (tower = mProto.Add())->set_route_cfg_id(static_cast<uint32_t>(towerCid));
    Lock lock;
    lock.set_slot(static_cast<uint32_t>(slot));
    lock.set_player_id(playerId);
    lock.set_is_lock(true);
    lock.set_lock_start_ts(static_cast<uint32_t>(ServerNow()));
    PutEntry(*tower->mutable_building_lock_info()->mutable_lock_infos(), &Lock::slot, lock);
}
