// A fleet's simulated members in a siege: each defends a tower with one team, and attacks until the first victory.
#include "base/entries.h"
#include "config/fleet_pvp_building_info_raw.h"
#include "config/fleet_pvp_opentime_raw.h"
#include "config/fleet_pvp_route_raw.h"
#include "sandbox/books/power.h"
#include "sandbox/features/fleet/extras.h"
#include "sandbox/features/raid/raid.h"
#include "sandbox/features/siege/siege.h"

namespace sandbox {
namespace {

constexpr uint32_t kSecondsToSetTeam = 120;
// Also the number of equal parts into which TimeOfAttack divides the battle.
constexpr int kAttacks = 3;
constexpr size_t kShipsOfTeam = 5;

struct Place {
    const fleet_pvp_route_raw* tower;
    uint32_t slot;
};

// The same member gets the same dice throughout a season, so times worked out again at a later
// update do not shift. Member 5 in season 2 has the seed 5 * 100003 + 2 = 500017.
Dice DiceOfMember(const SiegeSeason& season, uint64_t id) {
    return {id * 100'003 + static_cast<uint64_t>(season.number)};
}

// A player's team is made of the first five ships in the assets, an extra's comes from the card.
// An id with neither gives an empty team, which finds no place at any tower.
SiegeTeam TeamOfStranger(World& world, uint64_t id) {
    if (Player* player = world.FindPlayer(id)) {
        std::vector<uint32_t> ships;
        for (const protocol::ShipInfo& ship : player->Assets().ships().ships())
            if (ships.size() < kShipsOfTeam) ships.push_back(ship.id());
        return ToSiegeTeam(TeamOf(*player, ships));
    }
    const auto card = CardOfExtra(world, id);
    return card ? ToSiegeTeam(card->pvp_defence_team()) : SiegeTeam();
}

// Uses the same two sources as TeamOfStranger, because the power depends on the cups as well as on
// the team. Without either source it is 0.
uint32_t PowerOfStranger(World& world, uint64_t id, const SiegeTeam& team) {
    if (Player* player = world.FindPlayer(id)) return PowerOf(team, player->Record<RaidStanding>().info.cup());
    const auto card = CardOfExtra(world, id);
    return card ? PowerOf(team, card->brief().cup()) : 0;
}

// Returns those ships of a simulated member that may fight at this tower. They are renumbered from 0 without gaps,
// because ship 0 is the flagship.
SiegeTeam TeamAt(World& world, const SiegeSeason& season, const fleet_pvp_route_raw& tower, uint64_t id) {
    SiegeTeam team = TeamOfStranger(world, id);
    EraseEntriesIf(team, [&](const auto& entry) { return !MayFightAt(season, tower, entry.ship()); });
    for (int i = 0; i < team.size(); ++i) team[i].set_idx(static_cast<uint32_t>(i));
    return team;
}

// --- Defending

void DropTeamsOfOthers(const Fleet& fleet, SiegeFleet& siege) {
    const auto hasLeft = [&](uint64_t id) {
        return std::ranges::count(fleet.members, id, &FleetMember::player_id) == 0;
    };
    for (auto& [id, tower] : siege.towers)
        std::erase_if(tower.defences, [&](const SlotDefence& defence) { return hasLeft(defence.player_id()); });
    std::erase_if(siege.reserves, [&](const auto& entry) { return hasLeft(entry.first); });
}

void DropOldLocks(SiegeFleet& siege, uint32_t now) {
    // A lock that is exactly kSecondsOfSiegeLock old already counts as expired.
    const auto isOld = [=](const SlotLock& lock) { return now >= lock.lock_start_ts() + kSecondsOfSiegeLock; };
    for (auto& [id, tower] : siege.towers) std::erase_if(tower.locks, isOld);
}

SlotLock* LockOf(SiegeTower& tower, uint64_t id) { return FindEntry(tower.locks, id, &SlotLock::player_id); }

using Powers = std::map<uint64_t, double>;

Powers PowersOf(World& world, const Fleet& fleet) {
    Powers powers;
    for (const FleetMember& member : fleet.members) {
        // Creates the entry even if the team is empty. KindOfTowerFor looks the member up with
        // at(), which would throw without it.
        double& power = powers[member.player_id()];
        for (const auto& entry : TeamOfStranger(world, member.player_id())) power += StrengthOf(entry.ship());
    }
    return powers;
}

// Returns 1 if the member is in the strongest third, 2 in the middle one, and 3 in the weakest.
int KindOfTowerFor(const Powers& powers, uint64_t id) {
    const auto stronger =
        std::ranges::count_if(powers, [&](const auto& entry) { return entry.second > powers.at(id); });
    // Integer division makes the thirds. Of nine members, the one with four stronger ones gets 1 +
    // 12 / 9 = 2. At most all the others are stronger, 1 + 24 / 9 = 3, so the result stays within
    // 1 to 3.
    return static_cast<int>(1 + 3 * stronger / std::ssize(powers));
}

std::optional<Place> ChoosePlace(World& world, const SiegeSeason& season, SiegeFleet& siege, const Powers& powers,
                                 uint64_t id) {
    std::vector<Place> free;
    for (const fleet_pvp_route_raw* tower : TowersOf(season)) {
        SiegeTower& state = siege.towers[tower->id];
        // Also leaves out towers where none of the member's ships may fight.
        if (TeamAt(world, season, *tower, id).empty()) continue;
        // A slot the member has locked ends the search at once. This is how Defend ends up at the
        // place that BeginToDefend announced.
        if (const SlotLock* own = LockOf(state, id)) return Place{tower, own->slot()};
        for (uint32_t slot = 0; slot < static_cast<uint32_t>(SlotsOf(*tower)); ++slot)
            if (!DefenceAt(siege, tower->id, slot) && !std::ranges::count(state.locks, slot, &SlotLock::slot))
                free.push_back({tower, slot});
    }
    if (free.empty()) return std::nullopt;
    const int kind = KindOfTowerFor(powers, id);
    // Moves the places of the preferred kind to the front. The partition is stable, so the same
    // free places and the same dice lead to the same choice.
    const auto others = std::ranges::stable_partition(
        free, [&](const Place& place) { return place.tower->Building_Ref()->building_type == kind; });
    // Drops the other kinds only if a preferred place exists. With six free places, two of them
    // preferred, two remain; with none preferred, all six do.
    if (others.begin() != free.begin()) free.erase(others.begin(), others.end());
    return free[static_cast<size_t>(DiceOfMember(season, id).Between(0, static_cast<int>(free.size()) - 1))];
}

void BeginToDefend(World& world, const SiegeSeason& season, SiegeFleet& siege, const Powers& powers, uint64_t id,
                   uint32_t time) {
    const auto place = ChoosePlace(world, season, siege, powers, id);
    // Updates may come several times between the beginning and the end of the locked period. A
    // member who already holds the lock is left alone.
    if (!place || LockOf(siege.towers[place->tower->id], id)) return;
    SlotLock& lock = siege.towers[place->tower->id].locks.emplace_back();
    lock.set_slot(place->slot);
    lock.set_player_id(id);
    lock.set_is_lock(true);
    // This is the planned beginning, not the time of the update, so the lock has the right age
    // even if the update comes late.
    lock.set_lock_start_ts(time);
    TellLocks(world, siege, place->tower->id);
}

void Defend(World& world, const SiegeSeason& season, SiegeFleet& siege, const Powers& powers, uint64_t id) {
    const auto place = ChoosePlace(world, season, siege, powers, id);
    // The member still has no team then, so the next call of LetMembersDefend tries again.
    if (!place) return;
    SiegeTower& tower = siege.towers[place->tower->id];
    SlotDefence& defence = tower.defences.emplace_back();
    defence.set_slot(place->slot);
    defence.set_player_id(id);
    *defence.mutable_team() = TeamAt(world, season, *place->tower, id);
    // The power is calculated from the team just stored, so the team must be set first.
    defence.set_total_power(PowerOfStranger(world, id, defence.team()));
    TellDefences(world, siege, place->tower->id);
    // The lock is released only now, because ChoosePlace needed it to find the slot. A member who
    // went straight to defending has none, and then no change of locks is announced.
    if (std::erase_if(tower.locks, [&](const SlotLock& lock) { return lock.player_id() == id; }) > 0)
        TellLocks(world, siege, place->tower->id);
}

// --- Attacking

bool IsUnderAttack(const SiegeFleet& attackers, int tower, uint32_t slot, uint32_t time) {
    return std::ranges::any_of(attackers.attacks, [&](const auto& entry) {
        const SiegeAttack& attack = entry.second;
        return attack.tower == tower && attack.slot.slot() == slot && IsUnderWay(attack, time);
    });
}

// All simulated members attack the same tower until it has fallen.
std::optional<Place> ChooseTarget(World& world, const SiegeSeason& season, const SiegeFleet& own,
                                  const SiegeFleet& opponent, uint64_t id, uint32_t time) {
    // The first tower in route order with a suitable slot is taken. Slots that are beaten, that
    // this member has attacked before or that are being attacked are passed over.
    for (const fleet_pvp_route_raw* tower : TowersOf(season)) {
        if (!CanBeAttacked(opponent, *tower) || TeamAt(world, season, *tower, id).empty()) continue;
        for (uint32_t slot = 0; slot < static_cast<uint32_t>(SlotsOf(*tower)); ++slot)
            if (!IsBeaten(opponent, tower->id, slot) && !HasAttacked(own, id, tower->id, slot) &&
                !IsUnderAttack(own, tower->id, slot, time))
                return Place{tower, slot};
    }
    return std::nullopt;
}

void AttackByHimself(World& world, const SiegeSeason& season, SiegeFleet& own, SiegeFleet& opponent, uint64_t id,
                     uint32_t time) {
    const auto target = ChooseTarget(world, season, own, opponent, id, time);
    if (!target) return;
    SiegeAttack attack{.tower = target->tower->id, .slot = {}, .begin = time};
    attack.slot.set_slot(target->slot);
    attack.slot.set_player_id(id);
    *attack.slot.mutable_team() = TeamAt(world, season, *target->tower, id);
    attack.slot.set_total_power(PowerOfStranger(world, id, attack.slot.team()));
    BeginAttack(world, own, attack);
    const SlotDefence* defence = DefenceAt(opponent, attack.tower, target->slot);
    // A slot without a defence counts as power 0. With 300 against 100 the chance is 300 / 400 =
    // 0.75; against an empty slot it is 300 / 300 = 1.
    const double power = attack.slot.total_power(), against = defence ? defence->total_power() : 0;
    // The attack begins and ends at the same time, so it is settled within this call. The dice
    // depend on the member and the time, so the same attack would get the same roll.
    EndAttack(world, own, opponent, attack, Dice{id * time}.Chance(power / (power + against)), time);
}

// Returns null for a member without an entry, which the callers treat as no attacks and no
// victories.
const SiegeMember* CountsOf(const SiegeFleet& siege, uint64_t id) {
    const auto found = siege.members.find(id);
    return found == siege.members.end() ? nullptr : &found->second;
}

// Returns the time of a simulated member's attack number `turn`, which starts at 0. Each member attacks once in every
// third of the battle.
uint32_t TimeOfAttack(const SiegeSeason& season, uint64_t id, int turn) {
    // With a battle of 3000 seconds a third is 1000. If the dice give 400, the attacks come 400,
    // 1400 and 2400 seconds after the beginning. The dice start afresh at each call, so the offset
    // is the same in each third.
    const int third = season.times->battle_duration / kAttacks;
    return season.BeginOf(protocol::FbstBattle) +
           static_cast<uint32_t>(turn * third + DiceOfMember(season, id).Between(0, third - 1));
}

}  // namespace

// Brings the simulated defenders up to the time `until` and returns when to call again, at the
// latest at the beginning of the match stage. Repeated calls do no harm, because members who have
// a team are skipped.
uint32_t LetMembersDefend(World& world, const SiegeSeason& season, SiegeFleet& siege, uint32_t until) {
    uint32_t next = season.BeginOf(protocol::FbstMatch);
    const Fleet* fleet = FindFleet(world, siege.id);
    if (!fleet) return next;
    DropTeamsOfOthers(*fleet, siege);
    Powers powers;  // of all members; calculated when first needed
    DropOldLocks(siege, until);
    for (const FleetMember& member : fleet->members) {
        const uint64_t id = member.player_id();
        if (!FightsByHimself(world, id) || TeamsOf(siege, id) > 0) continue;
        // The draw leaves at least kSecondsToSetTeam before it and ends one second before the
        // preparation does. A draw of 900 means a lock from second 780 and a team at second 900.
        // At the beginning of the match stage everyone is therefore due.
        const uint32_t ready =
            season.begin + static_cast<uint32_t>(
                               DiceOfMember(season, id).Between(kSecondsToSetTeam, season.times->prepare_duration - 1));
        const uint32_t begins = ready - kSecondsToSetTeam;
        if (until >= begins && powers.empty()) powers = PowersOf(world, *fleet);
        // A late update may pass both times at once. The member then defends without having held a
        // lock.
        if (until >= ready) Defend(world, season, siege, powers, id);
        else if (until >= begins) BeginToDefend(world, season, siege, powers, id, begins);
        // Members who are not ready ask for an update at their next step: the lock if it is still
        // to come, otherwise the team.
        if (until < ready) next = std::min(next, until < begins ? begins : ready);
    }
    return next;
}

// Collects the attacks due by `until` for all fleets, then carries them out by time. Returns the
// time of the next planned attack, or the beginning of the finish stage if there is none.
uint32_t LetMembersAttack(World& world, const SiegeSeason& season, std::map<int, SiegeFleet>& fleets, uint32_t until) {
    struct Plan {
        uint32_t time;
        SiegeFleet* own;
        uint64_t id;
    };
    std::vector<Plan> due;
    uint32_t next = season.BeginOf(protocol::FbstFinish);
    for (auto& [fleetId, own] : fleets) {
        if (own.opponent == 0 || own.isOver) continue;
        // Goes through the snapshot, so those who joined after the matching do not attack.
        for (const auto& member : own.asMatched.members()) {
            const uint64_t id = member.player_id();
            const SiegeMember* counts = CountsOf(own, id);
            if (!FightsByHimself(world, id) || (counts && counts->player_win_cnt() > 0)) continue;
            // Starts after the attacks already made, so a later update does not repeat them. With
            // a battle_cnt of 1, turns 1 and 2 are left.
            for (int turn = counts ? counts->battle_cnt() : 0; turn < kAttacks; ++turn) {
                const uint32_t time = TimeOfAttack(season, id, turn);
                if (time <= until) due.push_back({time, &own, id});
                else next = std::min(next, time);
            }
        }
    }
    // Sorted across fleets, because an attack changes the state that later ones choose their
    // targets from. Attacks at the same time keep the order in which they were collected.
    std::ranges::stable_sort(due, {}, &Plan::time);
    // The counts are read again, because an earlier attack from this same list may have brought
    // the member the victory that ends the attacks.
    for (const auto& [time, own, id] : due)
        if (const SiegeMember* counts = CountsOf(*own, id); !counts || counts->player_win_cnt() == 0)
            AttackByHimself(world, season, *own, fleets.at(own->opponent), id, time);
    return next;
}

}  // namespace sandbox
