// The doom tower: its floors open one after the other. Each rotation (period) brings another tower, in which everybody
// starts from the bottom. Simulated players (rivals) climb some floors every day.
#include "config/battle_level_ship_limitation_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/doomtower_opentime_raw.h"
#include "config/doomtower_sp_drop_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_limitation.h"
#include "protocol/battle/doom_tower.pb.h"
#include "protocol/battle/doom_tower_level_ranks.pb.h"
#include "protocol/battle/doom_tower_ranks.pb.h"
#include "rules/periods.h"
#include "sandbox/books/level.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/battle.h"
#include "sandbox/features/fleet/fleet.h"
#include "sandbox/features/mail.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

using FloorRecord = protocol::DoomTowerLvStatisticInfo;
using Climb = protocol::DoomTowerDifficultyInfo;
using TeamOfShips = protocol::DoomTowerPlayerPlayerRankInfoTeams;

// Longest ranking that is sent. ListBest cuts the sorted entries to this number, and shorter lists
// keep their own length.
constexpr size_t kMostRanks = 50;

// Kept per player beside the tower's progress in the assets. Only bestTeams is emptied when a
// rotation begins; floorsADay and power stay, since they describe the rival and not the climb.
// Code in this file takes floorsADay == 0 as the mark of a real player.
struct TowerRecord {
    static constexpr char kName[] = "doom_tower";
    std::map<int, TeamOfShips> bestTeams;  // by floor, with the ships as they were in the battle
    int floorsADay = 0, power = 0;         // only for simulated players (rivals)
    FIELDS(bestTeams, floorsADay, power)
};

protocol::DoomTowerInfo& TowerOf(Player& player) {
    return *player.Assets().mutable_doom_tower_info()->mutable_tower_info();
}

bool IsSpecial(const doomtower_level_raw& level) {
    return EDoomTowerLevelType(level.level_type) == EDoomTowerLevelType::Special;
}

// --- Rotations

int HighestFloorOf(Player& player) {
    // Stays 0 if no ordinary floor has been won, which BeginRotationIfDue takes as "no letter to
    // send". Ids are turned into floor indexes before they are compared, so climbs of different
    // difficulties can be measured against each other. A climb whose max_lv_id has no row is
    // passed over.
    int highest = 0;
    for (const Climb& climb : TowerOf(player).tower_difficulty_infos())
        if (const auto* floor = doomtower_level_raw::GetData(climb.max_lv_id()))
            highest = std::max(
                highest, doomtower_level_raw::GetDoomTowerLevelIndex(floor->rotation, floor->difficulty, floor->id));
    return highest;
}

// Row 1 alone holds the begin time, the duration and the order of the towers.
const doomtower_opentime_raw& RowOfRotations() {
    return Need(doomtower_opentime_raw::GetData(1), "the tower's rotations");
}

Periods Rotations() { return Periods::From(RowOfRotations().begin_time, RowOfRotations().duration); }

// An end_time of 0 means that the player has no rotation yet, or that LeaveRotationToCome has
// cleared it. Otherwise only a lower number is due: a player in rotation 7 is due once the clock
// is in rotation 8, but not when it shows 6.
bool IsRotationDue(Player& player) {
    const protocol::DoomTowerTimeInfo& his = player.Assets().doom_tower_info().time_info();
    return his.end_time() == 0 || his.autoid() < Rotations().NumberAt(NowInSeconds());
}

// Takes the player from the old tower to the current one. It may be called at any moment, because
// it does nothing while the rotation is still valid. Handlers that read rotation_order or autoid
// rely on it having run before.
void BeginRotationIfDue(Player& player) {
    if (!IsRotationDue(player)) return;
    const Periods rotations = Rotations();
    protocol::DoomTowerTimeInfo& time = *player.Assets().mutable_doom_tower_info()->mutable_time_info();
    const int64_t now = NowInSeconds();
    // The highest floor has to be read before the Clear below, which wipes the climbs it is
    // computed from. Rivals, with floorsADay above 0, get no letter, and neither does a player who
    // has won no ordinary floor.
    if (const int floor = HighestFloorOf(player); floor > 0 && player.Record<TowerRecord>().floorsADay == 0)
        SendMail(player, letter::DoomTower, {}, {std::to_string(floor)});
    TowerOf(player).Clear();
    player.Record<TowerRecord>().bestTeams.clear();
    time.set_autoid(rotations.NumberAt(now));
    // The end is computed from the time left, and the begin from the end. So a player who arrives
    // in the middle of a rotation still gets its full span: with a duration of 100 and 30 left at
    // time 1070, it runs from 1000 to 1100.
    time.set_end_time(static_cast<int>(now + rotations.LeftAt(now)));
    time.set_begin_time(static_cast<int>(time.end_time() - rotations.duration));
    const auto& order = RowOfRotations().rotation_order;
    // Rotation numbers count from 1 and list positions from 0, hence the subtraction. With three
    // towers in the order, rotations 1, 2 and 3 take them in turn and rotation 4 takes the first
    // again.
    time.set_rotation_order(order.at((time.autoid() - 1) % order.size()));
}

// The player's own state decides whether the whole world is looked at, which spares a walk over
// everybody at each tick. When it is due, the rivals move along too, so that rankings don't mix
// climbs of two towers. BeginRotationIfDue checks each of them again and leaves those already in
// the current rotation alone.
void BeginRotationOfAllIfDue(Player& player) {
    if (!IsRotationDue(player)) return;
    for (Player* each : player.world.Players()) BeginRotationIfDue(*each);
}

// If the device's clock was ahead, the player may have a future rotation of the tower. Ends it.
void LeaveRotationToCome(Player& player) {
    protocol::DoomTowerTimeInfo& time = *player.Assets().mutable_doom_tower_info()->mutable_time_info();
    // Clearing sets end_time to 0, so IsRotationDue holds at the next check and the current
    // rotation begins then. The climbs are wiped at that point, not here.
    if (time.autoid() > Rotations().NumberAt(NowInSeconds()) + 1) time.Clear();
}

void TellRotation(Player& player, const protocol::RefreshDoomTowerTimeInfoReqMsg&,
                  protocol::RefreshDoomTowerTimeInfoAckMsg& answer) {
    *answer.mutable_doom_tower_info() = player.Assets().doom_tower_info();
}

// --- Progress

// Returns null if the player has not won a floor in this difficulty.
const Climb* ClimbOf(Player& player, int difficulty) {
    // A climb doesn't say which difficulty it belongs to, so this is read from the row of its
    // first won floor. This works because RecordFloor puts only floors of one difficulty into a
    // climb. An empty climb matches no difficulty.
    const auto isOf = [&](const Climb& climb) {
        return climb.lv_statistics_size() > 0 &&
               RowOrRefuse<doomtower_level_raw>(climb.lv_statistics(0).lv_cfg_id()).difficulty == difficulty;
    };
    const auto& climbs = TowerOf(player).tower_difficulty_infos();
    const auto found = std::ranges::find_if(climbs, isOf);
    return found == climbs.end() ? nullptr : &*found;
}

// Searches the climbs of all difficulties, as a floor's id is enough to identify it. Null means
// that the floor has not been won in this rotation, and callers use it as the test for a locked
// floor or a first victory.
FloorRecord* FloorOf(Player& player, int levelId) {
    for (Climb& climb : *TowerOf(player).mutable_tower_difficulty_infos())
        for (FloorRecord& level : *climb.mutable_lv_statistics())
            if (static_cast<int>(level.lv_cfg_id()) == levelId) return &level;
    return nullptr;
}

// The one place where progress is written, for players, rivals and stored rows alike. It does not
// check that the floor is open or of the current rotation; callers see to that.
FloorRecord& RecordFloor(Player& player, const doomtower_level_raw& level, uint32_t seconds, uint32_t rounds) {
    // ClimbOf returns a pointer into the player's own mutable assets, so casting away const is
    // legitimate here. A new climb gets its first floor a few lines below; without one, ClimbOf
    // would not find it again.
    auto* climb = const_cast<Climb*>(ClimbOf(player, level.difficulty));
    if (!climb) climb = TowerOf(player).add_tower_difficulty_infos();
    // Counters change only at the first victory, so repeating a floor can't raise them. A special
    // chamber adds to its own counter and leaves max_lv_id alone: after floor 5 and a chamber, the
    // player still stands at floor 5.
    if (!FloorOf(player, level.id)) {
        climb->add_lv_statistics()->set_lv_cfg_id(level.id);
        if (IsSpecial(level)) climb->set_special_room_passed_cnt(climb->special_room_passed_cnt() + 1);
        else climb->set_max_lv_id(std::max(climb->max_lv_id(), level.id));
    }
    // Looked up again because the floor may have been added just now. From here on, a first and a
    // repeated victory are handled alike.
    FloorRecord& record = *FloorOf(player, level.id);
    KeepBest(record, seconds, rounds);
    TowerOf(player).set_last_battle_time(static_cast<int>(NowInSeconds()));
    return record;
}

// --- Battles

TeamOfShips Snapshot(Player& player, const Team& team) {
    // The ships are copied, not referred to, so later upgrades or the loss of a ship don't change
    // the team shown in rankings.
    TeamOfShips ships;
    for (const protocol::BattleTeamInfo& entry : team) {
        auto& ship = *ships.add_team();
        ship.set_idx(entry.idx());
        ship.set_power(entry.power());
        *ship.mutable_ship() = ShipOrRefuse(player, static_cast<uint32_t>(entry.ship_id()));
    }
    return ships;
}

// Carries what StartFloor found out over to FinishFloor, whose request doesn't have to name the
// floor. A levelId of 0 means that no floor is under way.
struct FloorUnderWay {
    static constexpr char kName[] = "doom_tower_team";
    int levelId = 0;
    int tower = 0;  // number of the tower that was open when the battle began
    // Decided once at the start, so that the price paid and the package received follow the same
    // answer.
    bool isFirst = false;
    TeamOfShips ships;
    FIELDS(levelId, tower, isFirst, ships)
};

// All checks come before BeginBattle, so a refused request leaves neither a battle nor a
// FloorUnderWay behind. The open rotation is checked first, then the previous floor, then the
// ships.
void StartFloor(Player& player, const protocol::ChallengeDoomTowerStartReqMsg& request,
                protocol::ChallengeDoomTowerStartAckMsg& answer) {
    const auto& level = RowOrRefuse<doomtower_level_raw>(request.doom_tower_lv_id());
    RefuseUnlessOpen(player, protocol::SysDoomTower);
    if (level.rotation != player.Assets().doom_tower_info().time_info().rotation_order())
        Refuse(protocol::RcNotOpen, "floor {} is of another rotation", level.id);
    // A pre_level of 0 marks a floor with nothing before it. Other floors need a victory over the
    // previous one in this rotation, since the climbs are emptied when a new one begins.
    if (level.pre_level != 0 && !FloorOf(player, level.pre_level))
        Refuse(protocol::RcPrecondition, "floor {} is locked", level.id);
    // A floor whose ship_limit has no row admits every ship.
    if (const auto* limit = battle_level_ship_limitation_raw::GetData(level.ship_limit))
        RefuseBarredShips(player, request.team(), [&](const protocol::ShipInfo& ship) {
            return AdmitsShip(*limit, RowOrRefuse<ship_info_raw>(ship.cfg_id()));
        });
    BeginBattle(player, protocol::BattleModeDoomTower, level.id, request.team(), level.formation_num);
    const bool isFirst = !FloorOf(player, level.id);
    player.Record<FloorUnderWay>() = {level.id, player.Assets().doom_tower_info().time_info().autoid(), isFirst,
                                      Snapshot(player, request.team())};
    // The first victory and repeats have separate prices. Until the floor is won, each attempt
    // costs the first price, also after a defeat.
    const Item price = isFirst ? Item{level.first_energy_type, level.first_energy_cost}
                               : Item{level.repeat_energy_type, level.repeat_energy_cost};
    PayForBattle(player, {price}, protocol::IcsChallengeDoomTower, protocol::RcEnergy);
    *answer.mutable_team() = request.team();
    answer.set_total_power(request.total_power());
}

Items FragmentsOf(Player& player, const doomtower_level_raw& chamber) {
    // Finds the rule by the set of fragments that the chamber displays. The order of ids doesn't
    // matter: a chamber showing 3, 1, 2 matches a row with 1, 2, 3, but not one with 1, 2.
    const auto* found = doomtower_sp_drop_raw::GetFirstDataIf([&](const auto& row) {
        return row.difficulty == chamber.difficulty &&
               std::ranges::is_permutation(row.fragmente_id, chamber.special_drop_show);
    });
    const doomtower_sp_drop_raw& rule = Need(found, "fragments of a chamber");
    // Both bounds are included, hence the size minus one: three fragments give 0, 1 or 2. The
    // chamber yields one kind of fragment, in the count at the same position of the parallel list.
    const int which = player.world.Dice().Between(0, std::ssize(rule.fragmente_id) - 1);
    return {{rule.fragmente_id[which], rule.fragmente_count.at(which)}};
}

Items LootOf(Player& player, const doomtower_level_raw& level) {
    Items loot = DropsOfEnemies(protocol::BattleModeDoomTower, level.id);
    // The three boss lists are parallel: entry i has its own least and greatest count, and is
    // rolled separately. A count list shorter than boss_reward makes at() throw instead of reading
    // past the end.
    for (size_t i = 0; i < level.boss_reward.size(); ++i)
        loot.push_back({level.boss_reward[i], player.world.Dice().Between(level.boss_reward_count_min.at(i),
                                                                          level.boss_reward_count_max.at(i))});
    return loot;
}

// Ordinary floors give loot and a package, special chambers a package and, the first time,
// fragments. `isFirst` is the answer from the start of the battle, not the state after
// RecordVictory, which would already count the floor as won.
void RewardFloor(Player& player, const doomtower_level_raw& level, bool isFirst, protocol::BattleDropsShowInfo& shown) {
    constexpr auto kSource = protocol::IcsClearDoomTower;
    if (!IsSpecial(level)) GrantLoot(player, LootOf(player, level), kSource, false, shown);
    GrantLoot(player, ItemsOfPackage(isFirst ? level.first_win_reward : level.repeat_win_reward), kSource, false,
              shown);
    // Moves what `reward` holds so far into the watcher's list. The order matters: fragments are
    // granted after the swap so that they are not moved with the rest.
    shown.mutable_watcher_reward_items()->Swap(shown.mutable_reward());
    if (IsSpecial(level) && isFirst) GrantLoot(player, FragmentsOf(player, level), kSource, false, shown);
}

FloorRecord RecordVictory(Player& player, const doomtower_level_raw& level, const FloorUnderWay& battle,
                          uint32_t seconds, uint32_t rounds) {
    // Must be read before RecordFloor, which creates the record and updates its best values. Only
    // fewer rounds replace the team: with a best of 12, a victory in 12 keeps the old ships and
    // one in 11 brings the new ones.
    const FloorRecord* before = FloorOf(player, level.id);
    if (!before || rounds < before->best_round()) player.Record<TowerRecord>().bestTeams[level.id] = battle.ships;
    return RecordFloor(player, level, seconds, rounds);
}

// Ships gain no experience in the tower. If another tower has opened during the battle, the player gets loot, but no
// progress.
void FinishFloor(Player& player, const protocol::ChallengeDoomTowerFinishReqMsg& request,
                 protocol::ChallengeDoomTowerFinishAckMsg& answer) {
    // Takes the battle out and leaves an empty one, so that its data can't serve for a second
    // finish. The floor comes from here, not from the request.
    const FloorUnderWay battle = std::exchange(player.Record<FloorUnderWay>(), {});
    EndBattle(player, protocol::BattleModeDoomTower, battle.levelId);
    const auto& level = RowOrRefuse<doomtower_level_raw>(battle.levelId);
    answer.set_doom_tower_lv_id(level.id);
    if (request.win()) {
        // The numbers differ if a rotation began during the battle. Recording the floor then would
        // put a victory of the old tower into the new climb.
        if (battle.tower == player.Assets().doom_tower_info().time_info().autoid())
            *answer.mutable_statistic_info() =
                RecordVictory(player, level, battle, request.sec_time(), request.round());
        RewardFloor(player, level, battle.isFirst, *answer.mutable_battle_drops_show_info());
    }
    Did(player, FinishedBattle{protocol::BattleModeDoomTower, level.id, request.win(), 0});
}

// --- Rankings

template <class Entry>
void PutPlayer(Player& player, Entry& entry) {
    const protocol::PlayerBaseInfo& base = player.data.base_info();
    entry.set_player_id(player.Id());
    *entry.mutable_icon() = base.icon();
    entry.mutable_role_info()->set_name(base.role().name());
    entry.mutable_role_info()->set_lv(base.role().lv());
    if (const Fleet* fleet = FleetOf(player)) entry.set_fleet(fleet->info.tag());
}

// `order` is a projection that gives the key of an entry; larger keys come first. The sort is
// stable, so entries with equal keys keep the order in which the players were listed. Callers
// negate values where less is better.
template <class Answer, class Entry, class Less>
void ListBest(Answer& answer, std::vector<Entry> entries, Less order) {
    std::ranges::stable_sort(entries, std::greater(), order);
    entries.resize(std::min(entries.size(), kMostRanks));
    answer.mutable_ranks()->Assign(entries.begin(), entries.end());
}

std::vector<Player*> ComradesOf(Player& player) {
    const auto fleetOf = [](const Player& one) { return one.data.base_info().fleet_id(); };
    std::vector<Player*> players = player.world.Players();
    // A fleet_id of 0 means no fleet. Without this test, players outside fleets would count as
    // comrades of each other; with it, they get an empty ranking. The player is part of their own
    // fleet's list.
    std::erase_if(players, [&](Player* one) { return fleetOf(*one) == 0 || fleetOf(*one) != fleetOf(player); });
    return players;
}

template <class Request, class Answer>
void TellRanks(const std::vector<Player*>& players, const Request& request, Answer& answer) {
    std::vector<protocol::DoomTowerRanksPlayerInfo> climbers;
    for (Player* player : players) {
        const Climb* climb = ClimbOf(*player, request.difficulty());
        if (!climb) continue;
        auto& entry = climbers.emplace_back();
        PutPlayer(*player, entry);
        entry.set_max_lv_id(climb->max_lv_id());
        entry.set_special_room_passed_cnt(climb->special_room_passed_cnt());
        // Adds the best rounds of each won floor in this difficulty, special chambers included.
        for (const FloorRecord& level : climb->lv_statistics())
            entry.set_total_round(entry.total_round() + static_cast<int>(level.best_round()));
    }
    answer.set_difficulty(request.difficulty());
    ListBest(answer, climbers, [](const auto& one) {
        // Compared from left to right: highest floor, then special chambers, then fewer rounds. At
        // equal floors and chambers, 90 rounds beat 95, because -90 is greater than -95.
        return std::tuple(one.max_lv_id(), one.special_room_passed_cnt(), -one.total_round());
    });
}

template <class Request, class Answer>
void TellBestTeams(const std::vector<Player*>& players, const Request& request, Answer& answer) {
    std::vector<protocol::DoomTowerLvRanksPlayerInfo> winners;
    for (Player* player : players) {
        const FloorRecord* level = FloorOf(*player, request.lv_cfg_id());
        const auto& teams = player->Record<TowerRecord>().bestTeams;
        const auto team = teams.find(request.lv_cfg_id());
        // Both a record and a team are needed. Floors from SetStoredFloors have no team, so they
        // count in TellRanks but don't appear here.
        if (!level || team == teams.end() || team->second.team().empty()) continue;
        auto& entry = winners.emplace_back();
        PutPlayer(*player, entry);
        entry.set_battle_round(static_cast<int>(level->best_round()));
        *entry.mutable_teams() = team->second;
        for (const auto& ship : entry.teams().team()) entry.set_total_power(entry.total_power() + ship.power());
    }
    answer.set_lv_cfg_id(request.lv_cfg_id());
    ListBest(answer, winners, [](const auto& one) { return -one.battle_round(); });
}

void TellMainRanks(Player& player, const protocol::DoomTowerRanksReqMsg& request,
                   protocol::DoomTowerRanksAckMsg& answer) {
    TellRanks(player.world.Players(), request, answer);
}

void TellFleetRanks(Player& player, const protocol::DoomTowerFleetRanksReqMsg& request,
                    protocol::DoomTowerFleetRanksAckMsg& answer) {
    TellRanks(ComradesOf(player), request, answer);
}

void TellMainBestTeams(Player& player, const protocol::DoomTowerLvRanksReqMsg& request,
                       protocol::DoomTowerLvRanksAckMsg& answer) {
    TellBestTeams(player.world.Players(), request, answer);
}

void TellFleetBestTeams(Player& player, const protocol::DoomTowerFleetLvRanksReqMsg& request,
                        protocol::DoomTowerFleetLvRanksAckMsg& answer) {
    TellBestTeams(ComradesOf(player), request, answer);
}

// --- Rivals

TeamOfShips TeamOfRival(Player& rival) {
    TeamOfShips team;
    const auto& ships = rival.Assets().ships().ships();
    // With no ships the count is 0 and the loop doesn't run, so the division below never meets a
    // zero. The power is split evenly and rounded down: 1000 over three ships gives 333 each.
    const int count = std::min(5, ships.size());
    for (int i = 0; i < count; ++i) {
        auto& entry = *team.add_team();
        entry.set_idx(i);
        entry.set_power(rival.Record<TowerRecord>().power / count);
        *entry.mutable_ship() = ships[i];
    }
    return team;
}

// Lets a simulated player win their daily number of floors.
void ClimbByHabit(Player& rival) {
    constexpr int kPlain = 1;
    const TowerRecord& habits = rival.Record<TowerRecord>();
    // A rival with a connection is being played by somebody and doesn't climb alone.
    if (habits.floorsADay == 0 || rival.connection) return;
    for (int i = 0; i < habits.floorsADay; ++i) {
        // Looked up anew in each pass, because RecordFloor has raised max_lv_id. Ordinary floors
        // are expected to have consecutive ids; the climb ends early at a special chamber or an id
        // without a row.
        const Climb* climb = ClimbOf(rival, kPlain);
        const int rotation = rival.Assets().doom_tower_info().time_info().rotation_order();
        const auto* next = doomtower_level_raw::GetData(
            climb ? climb->max_lv_id() + 1 : doomtower_level_raw::GetDoomTowerLevelId(rotation, kPlain, 1));
        if (!next || IsSpecial(*next)) return;
        Dice& dice = rival.world.Dice();
        RecordFloor(rival, *next, dice.Between(50, 160), dice.Between(8, 24));
        rival.Record<TowerRecord>().bestTeams[next->id] = TeamOfRival(rival);
    }
}

void SetStoredHabits(Player& player, const StoredRow& row) {
    player.Record<TowerRecord>().floorsADay = row.Number("floors_a_day");
    player.Record<TowerRecord>().power = row.Number("power");
    // The habits are set first so that the player already counts as a rival here and gets no
    // letter. The rotation has to begin before the climbing, which needs rotation_order. With 3
    // floors a day and 4 days, the rival wins up to 12 floors.
    BeginRotationIfDue(player);
    for (int day = 0; day < row.Number("days"); ++day) ClimbByHabit(player);
}

void SetStoredFloors(Player& player, const StoredRow& row) {
    // Without a rotation there would be no rotation_order to find floor ids with, and a later
    // beginning would wipe the floors recorded here.
    BeginRotationIfDue(player);
    const int rotation = player.Assets().doom_tower_info().time_info().rotation_order();
    for (int floor = 1; floor <= row.Number("won_up_to"); ++floor)
        RecordFloor(player,
                    RowOrRefuse<doomtower_level_raw>(
                        doomtower_level_raw::GetDoomTowerLevelId(rotation, row.Number("difficulty", 1), floor)),
                    row.Number("seconds"), row.Number("turns"));
}

// Has to run on loading, since ClimbOf refuses when the first floor of a climb has no row in the
// tables.
void DropUnknownFloors(Player& player) {
    for (Climb& climb : *TowerOf(player).mutable_tower_difficulty_infos())
        DropWhereRowIsGone<doomtower_level_raw>(*climb.mutable_lv_statistics(), &FloorRecord::lv_cfg_id);
}

GATHERED(Handlers& handlers) {
    handlers.Add(TellRotation);
    handlers.Add(StartFloor);
    handlers.Add(FinishFloor);
    handlers.Add(TellMainRanks);
    handlers.Add(TellFleetRanks);
    handlers.Add(TellMainBestTeams);
    handlers.Add(TellFleetBestTeams);
    handlers.onNewPlayer.Add(BeginRotationIfDue);
    handlers.onLoad.Add(DropUnknownFloors);
    handlers.onTime.Add(BeginRotationOfAllIfDue);
    handlers.onDay.Add([](Player& player) {
        // The rotation goes first; otherwise the floors climbed today would be lost with the old
        // tower.
        BeginRotationIfDue(player);
        ClimbByHabit(player);
    });
    handlers.AddStoredRows("doom_tower", SetStoredFloors);
    handlers.AddStoredRows("doom_tower_rivals", SetStoredHabits);
    handlers.onClockBack.Add(LeaveRotationToCome);
}

}  // namespace
}  // namespace sandbox
