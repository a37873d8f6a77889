// Preparation for a siege: teams at the towers, a reserve team, and locks on slots whose team is being set.
#include "base/entries.h"
#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "protocol/fleet_battle/fleet_battle.pb.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/raid/raid.h"
#include "sandbox/features/siege/siege.h"

namespace sandbox {
namespace {

void LoadAttributes(Player& player, const protocol::LoadFBPrepareStageRouteAttributeIdInfosReqMsg&,
                    protocol::LoadFBPrepareStageRouteAttributeIdInfosAckMsg& answer) {
    const SiegeSeason season = SiegeOfPreparation(player, protocol::FbstFinish).season;
    for (const fleet_pvp_route_raw* tower : TowersOf(season)) {
        const int attribute = AttributeOf(season, *tower);
        // Attribute 0 means that the tower has none, and it is left out of the answer.
        if (attribute == 0) continue;
        auto& info = *answer.mutable_route_attribute_cfg_ids()->add_route_attribute_cfg_ids();
        info.set_route_cfg_id(static_cast<uint32_t>(tower->id));
        info.set_attribute_cfg_id(static_cast<uint32_t>(attribute));
    }
}

void LoadDefences(Player& player, const protocol::LoadFBPrepareStageRouteDefenceInfosReqMsg&,
                  protocol::LoadFBPrepareStageRouteDefenceInfosAckMsg& answer) {
    const FleetInSiege siege = SiegeOfPreparation(player, protocol::FbstFinish);
    for (const fleet_pvp_route_raw* tower : TowersOf(siege.season)) {
        *answer.add_route_defence_infos() = DescribeDefences(siege.own, tower->id);
        *answer.add_route_lock_infos() = DescribeLocks(siege.own, tower->id);
    }
    // Uses find, so that loading does not create an empty reserve. The player sees only their own
    // reserve, though the defences and locks are those of the whole fleet.
    if (const auto reserve = siege.own.reserves.find(player.Id()); reserve != siege.own.reserves.end())
        *answer.mutable_my_reserve_defence_info() = reserve->second;
}

// --- Teams

// Returns the player's ships that defend a tower or are in the reserve, without those of the team `except`.
std::set<uint32_t> ShipsPlaced(const SiegeFleet& siege, uint64_t playerId, const SiegeTeam* except) {
    std::set<uint32_t> ships;
    // `except` is compared by address, so it must point to the stored team and not to a copy. Null
    // excludes nothing. Leaving out the team about to be replaced lets the player set it again
    // with some of the same ships.
    const auto add = [&](const SiegeTeam& team) {
        if (&team != except)
            for (const auto& entry : team) ships.insert(entry.ship().id());
    };
    for (const auto& [id, tower] : siege.towers)
        for (const SlotDefence& defence : tower.defences)
            if (defence.player_id() == playerId) add(defence.team());
    if (const auto reserve = siege.reserves.find(playerId); reserve != siege.reserves.end())
        add(reserve->second.team());
    return ships;
}

SlotDefence* DefenceIn(SiegeTower& tower, uint32_t slot) { return FindEntry(tower.defences, slot, &SlotDefence::slot); }

// Returns the id of the player who is setting a team in this slot, or 0.
uint64_t LockedBy(const SiegeTower& tower, uint32_t slot) {
    const auto lock = std::ranges::find(tower.locks, slot, &SlotLock::slot);
    return lock == tower.locks.end() ? 0 : lock->player_id();
}

// A free slot and the player's own lock both pass; only another player's lock refuses.
void RefuseIfLocked(const Player& player, const SiegeTower& tower, uint32_t slot) {
    const uint64_t other = LockedBy(tower, slot);
    if (other != 0 && other != player.Id()) Refuse(protocol::RcFbbuildingSlot, "{} is setting a team there", other);
}

void SetTeam(Player& player, const protocol::SetFleetBattleDefenceReqMsg& request,
             protocol::SetFleetBattleDefenceAckMsg& answer) {
    const FleetInSiege siege = SiegeOfPreparation(player, protocol::FbstPrepare);
    const fleet_pvp_route_raw& row = TowerOrRefuse(siege.season, request.route_cfg_id(), request.slot());
    SiegeTower& tower = siege.own.towers[row.id];
    SlotDefence* defence = DefenceIn(tower, request.slot());
    const bool isMates = defence && defence->player_id() != player.Id();
    // A mate's team can be replaced by a player who holds the slot's lock, but it cannot be
    // removed, with or without a lock.
    if (isMates && (request.team().empty() || LockedBy(tower, request.slot()) != player.Id()))
        Refuse(protocol::RcFbbuildingSlot, "{} defends it", defence->player_id());
    // For an empty slot or the player's own, no lock is needed, but one held by another player
    // still prevents the change.
    RefuseIfLocked(player, tower, request.slot());

    if (request.team().empty()) {
        std::erase_if(tower.defences, [&](const SlotDefence& one) { return one.slot() == request.slot(); });
    } else {
        // Only a team that adds to the player's number is tested. With a limit of 3, a player with
        // 3 teams may still change each of them, but may neither fill an empty slot nor take over
        // a mate's, which would be a fourth.
        if ((!defence || isMates) && TeamsOf(siege.own, player.Id()) >= SystemConfig::FleetSiegePlayerMaxDeploy)
            Refuse(protocol::RcFbplayerMaxDefenceTeam, "the player has set all their teams");
        // The team is built and checked before the slot is touched, so a refusal leaves the
        // earlier defence standing. If the present team is a mate's, excluding it changes nothing,
        // because ShipsPlaced looks only at this player's teams.
        const SiegeTeam team = TeamOfRequest(player, request.team(),
                                             ShipsPlaced(siege.own, player.Id(), defence ? &defence->team() : nullptr));
        RefuseBarredShips(siege.season, row, team);
        // Added only after the checks, or a refused request would leave an empty defence in the
        // slot.
        if (!defence) defence = &tower.defences.emplace_back();
        defence->set_slot(request.slot());
        // Also gives the slot to the new player when a mate's team is replaced.
        defence->set_player_id(player.Id());
        *defence->mutable_team() = team;
        defence->set_total_power(request.total_power());
    }
    *answer.mutable_team() = request.team();
    answer.set_route_cfg_id(request.route_cfg_id());
    answer.set_slot(request.slot());
    answer.set_total_power(request.total_power());
    TellDefences(player.world, siege.own, row.id);
}

void SetReserve(Player& player, const protocol::SetFleetBattleReserveDefenceReqMsg& request,
                protocol::SetFleetBattleReserveDefenceAckMsg& answer) {
    const FleetInSiege siege = SiegeOfPreparation(player, protocol::FbstPrepare);
    // Creates the entry if there is none, so that the team passed as `except` below is the very
    // object ShipsPlaced meets in the map.
    auto& reserve = siege.own.reserves[player.Id()];
    // Ships at the player's towers are refused, those in the present reserve are not.
    // RefuseBarredShips is not asked, since a reserve belongs to no particular tower.
    const SiegeTeam team = TeamOfRequest(player, request.team(), ShipsPlaced(siege.own, player.Id(), &reserve.team()));
    reserve.set_player_id(player.Id());
    reserve.set_fleet_id(siege.own.id);
    *reserve.mutable_team() = team;
    reserve.set_total_power(request.total_power());
    *answer.mutable_team() = request.team();
    answer.set_total_power(request.total_power());
}

// --- Locks

void LockSlot(Player& player, const protocol::LockFleetBattleRouteSlotReqMsg& request,
              protocol::LockFleetBattleRouteSlotAckMsg& answer) {
    const FleetInSiege siege = SiegeOfPreparation(player, protocol::FbstPrepare);
    const fleet_pvp_route_raw& row = TowerOrRefuse(siege.season, request.route_cfg_id(), request.slot());
    SiegeTower& tower = siege.own.towers[row.id];
    RefuseIfLocked(player, tower, request.slot());
    // Removing comes first in both cases. For a release it is all there is to do; for a renewed
    // lock it keeps one lock per slot and restarts its time. RefuseIfLocked has made sure that the
    // lock removed is the player's own.
    std::erase_if(tower.locks, [&](const SlotLock& lock) { return lock.slot() == request.slot(); });
    if (request.is_lock()) {
        SlotLock& lock = tower.locks.emplace_back();
        lock.set_slot(request.slot());
        lock.set_player_id(player.Id());
        lock.set_is_lock(true);
        lock.set_lock_start_ts(NowInSeconds());
        // Set only when locking, so the answer to a release keeps the default start time.
        answer.set_lock_start_ts(lock.lock_start_ts());
    }
    answer.set_route_cfg_id(request.route_cfg_id());
    answer.set_slot(request.slot());
    answer.set_is_lock(request.is_lock());
    TellLocks(player.world, siege.own, row.id);
}

GATHERED(Handlers& handlers) {
    handlers.Add(LoadAttributes);
    handlers.Add(LoadDefences);
    handlers.Add(SetTeam);
    handlers.Add(SetReserve);
    handlers.Add(LockSlot);
}

}  // namespace

// Turns a requested team into the stored form, for attacks as well as defences and reserves.
// `used` holds the ships the caller bars: those that have won, or those placed elsewhere.
SiegeTeam TeamOfRequest(Player& player, const Team& team, const std::set<uint32_t>& used) {
    std::vector<uint32_t> ships(static_cast<size_t>(SystemConfig::PvpFormationMaxMemberNum));
    for (const protocol::BattleTeamInfo& entry : team) {
        // The index in `ships` is the position and 0 marks a free one. If teams had 5 positions,
        // idx 5 would be refused, and so would a second entry with idx 2. The range must be tested
        // first, because the second test reads the vector.
        if (entry.idx() >= ships.size() || ships[entry.idx()] != 0)
            Refuse(protocol::RcBattleShips, "position {} is not free", entry.idx());
        const uint32_t id = ShipOrRefuse(player, static_cast<uint32_t>(entry.ship_id())).id();
        // The count finds a ship named twice within this request, which `used` cannot show.
        if (used.contains(id) || std::ranges::count(ships, id) > 0)
            Refuse(protocol::RcFbplayerShipAlreadyUsed, "ship {} is needed elsewhere", id);
        ships[entry.idx()] = id;
    }
    // Positions that the request does not name are passed on as 0.
    return ToSiegeTeam(TeamOf(player, ships));
}

// Refuses at the first ship that may not fight there; an empty team passes.
void RefuseBarredShips(const SiegeSeason& season, const fleet_pvp_route_raw& tower, const SiegeTeam& team) {
    for (const auto& entry : team)
        if (!MayFightAt(season, tower, entry.ship()))
            Refuse(protocol::RcShipCondition, "ship {} may not fight at tower {}", entry.ship().id(), tower.id);
}

}  // namespace sandbox
