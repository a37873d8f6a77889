// Attacks on the opponent's towers. Each attack is a battle against the team in one slot of a tower.
#include "config/fleet_pvp_building_info_raw.h"
#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "protocol/fleet_battle/fleet_battle.pb.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "sandbox/books/power.h"
#include "sandbox/features/siege/siege.h"

namespace sandbox {
namespace {

void LoadBattle(Player& player, const protocol::LoadFBBattleStageFleetInfoReqMsg&,
                protocol::LoadFBBattleStageFleetInfoAckMsg& answer) {
    // Names the stages from battle to finish, while StartSiegeAttack names the battle alone, so
    // the result can still be loaded when attacking has ended.
    const FleetInSiege siege = SiegeOf(player, protocol::FbstBattle, protocol::FbstFinish);
    answer.set_fleet_id(siege.own.id);
    answer.mutable_fleet_info()->set_fleet_points(siege.own.points);
    answer.mutable_op_fleet_info()->set_fleet_points(siege.opponent->points);
    for (const auto& member : siege.own.asMatched.members())
        *answer.mutable_members()->add_members() = DescribeMember(player.world, siege.own, member.player_id());
    for (const fleet_pvp_route_raw* tower : TowersOf(siege.season)) {
        *answer.mutable_route_be_atked_infos()->add_routes_be_atked_infos() = DescribeBeaten(siege.own, tower->id);
        *answer.mutable_op_fleet_route_be_atked_infos()->add_routes_be_atked_infos() =
            DescribeBeaten(*siege.opponent, tower->id);
    }
    // A fleet's records are the attacks made on it, because EndAttack adds each record to the
    // defending fleet. The player's own attacks are therefore among the opponent's records.
    const auto &own = siege.own.records, &others = siege.opponent->records;
    answer.mutable_route_record_infos()->mutable_records()->Assign(own.begin(), own.end());
    answer.mutable_op_fleet_route_record_infos()->mutable_records()->Assign(others.begin(), others.end());
}

// --- Players' attacks

std::set<uint32_t> ShipsThatHaveWon(const SiegeFleet& opponent, uint64_t playerId) {
    // EndAttack adds a slot to `beaten` only after a win, with the team that won it. Ships that
    // lost are therefore not in this set and may attack again, while winners are barred from the
    // player's further attacks in this siege.
    std::set<uint32_t> ships;
    for (const auto& [id, tower] : opponent.towers)
        for (const BeatenSlot& slot : tower.beaten)
            if (slot.player_id() == playerId)
                for (const auto& entry : slot.team()) ships.insert(entry.ship().id());
    return ships;
}

// Tested at the start and again at the finish of an attack, because several members can fight for
// the same slot at once and one of them may win it in between.
void RefuseIfTaken(const SiegeFleet& opponent, int tower, uint32_t slot) {
    if (IsBeaten(opponent, tower, slot)) Refuse(protocol::RcFbbuildingSlot, "the slot is taken already");
}

void StartSiegeAttack(Player& player, const protocol::FleetBattleAtkStartReqMsg& request,
                      protocol::FleetBattleAtkStartAckMsg& answer) {
    const FleetInSiege siege = SiegeOf(player, protocol::FbstBattle, protocol::FbstBattle);
    const fleet_pvp_route_raw& tower = TowerOrRefuse(siege.season, request.route_cfg_id(), request.slot());
    if (!CanBeAttacked(*siege.opponent, tower))
        Refuse(protocol::RcFbpreRoute, "no tower before {} has fallen", tower.id);
    RefuseIfTaken(*siege.opponent, tower.id, request.slot());

    SiegeAttack attack{.tower = tower.id, .slot = {}, .begin = NowInSeconds()};
    attack.slot.set_slot(request.slot());
    attack.slot.set_player_id(player.Id());
    // This must be asked before BeginAttack, which adds the slot to the player's list; afterwards
    // each attack would look like a repetition.
    attack.slot.set_rebattle(HasAttacked(siege.own, player.Id(), tower.id, request.slot()));
    // A member without an entry gets an empty one here, so their counts begin at 0.
    const SiegeMember& counts = siege.own.members[player.Id()];
    // First attacks and repetitions have separate limits and separate counts. If the limit of
    // first attacks were 3, a player with battle_cnt 2 could attack a new slot and one with 3
    // could not, but the latter could still repeat an earlier slot while rebattle_cnt is below its
    // own limit.
    if (attack.slot.rebattle() && counts.rebattle_cnt() >= SystemConfig::FleetSiegePlayerMaxReAttack)
        Refuse(protocol::RcFbplayerMaxReAtkCnt, "the player may not attack again");
    if (!attack.slot.rebattle() && counts.battle_cnt() >= SystemConfig::FleetSiegePlayerMaxAttack)
        Refuse(protocol::RcFbplayerMaxAtkCnt, "the player has no attacks left");
    *attack.slot.mutable_team() = TeamOfRequest(player, request.team(), ShipsThatHaveWon(*siege.opponent, player.Id()));
    // Needs the ships resolved by TeamOfRequest, because the rule looks at the ship itself and not
    // at its id in the request.
    RefuseBarredShips(siege.season, tower, attack.slot.team());
    // The power in the request lacks the bonus of the flagship's auras.
    attack.slot.set_total_power(request.total_power() + PowerOfAuras(attack.slot.team()));

    BeginBattle(player, protocol::BattleModeFleetBattle, tower.id, request.team(),
                SystemConfig::PvpFormationMaxMemberNum);
    // Stored by player, so a player has at most one attack in a fleet. The refusals above come
    // before this line and BeginAttack, and so use up no attack.
    siege.own.attacks[player.Id()] = attack;
    BeginAttack(player.world, siege.own, attack);
    answer.set_route_cfg_id(request.route_cfg_id());
    answer.set_slot(request.slot());
    *answer.mutable_team() = request.team();
    // The answer repeats the power as requested, without the auras' bonus that is kept in the
    // attack.
    answer.set_total_power(request.total_power());
}

// Returns the fleet for which the player is attacking, even if they have left it since, or null.
SiegeFleet* AttackingFleetOf(Player& player) {
    for (auto& [id, fleet] : player.world.Record<Sieges>().fleets)
        if (fleet.attacks.contains(player.Id())) return &fleet;
    return nullptr;
}

// An attack can end after the siege's time is up, because the siege waits for unfinished attacks.
void FinishSiegeAttack(Player& player, const protocol::FleetBattleAtkFinishReqMsg& request,
                       protocol::FleetBattleAtkFinishAckMsg&) {
    SiegeFleet* own = AttackingFleetOf(player);
    if (!own) {
        // The result is not used. The call matters for its own refusal, which then takes
        // precedence over the one below.
        SiegeOf(player, protocol::FbstBattle, protocol::FbstBattle);
        Refuse(protocol::RcBattleType, "the player attacks nobody");
    }
    if (own->isOver) Refuse(protocol::RcFbstage, "the siege is over");
    SiegeFleet& opponent = player.world.Record<Sieges>().fleets.at(own->opponent);
    // Takes the attack out of the map, so that it cannot be finished twice. The entry must exist,
    // which AttackingFleetOf has just established; mapped() may not be called on an empty node.
    const SiegeAttack attack = own->attacks.extract(player.Id()).mapped();
    EndBattle(player, protocol::BattleModeFleetBattle, attack.tower);
    // Without this test, two members who beat the same slot would both add it to `beaten` and both
    // score for it.
    RefuseIfTaken(opponent, attack.tower, attack.slot.slot());
    EndAttack(player.world, *own, opponent, attack, request.win(), NowInSeconds());
    Did(player, FinishedBattle{protocol::BattleModeFleetBattle, attack.tower, request.win(),
                               static_cast<int>(request.stars())});
}

// --- Notifications to both fleets

void TellPoints(World& world, const SiegeFleet& whose, const SiegeFleet& listeners) {
    protocol::UpdateFBBattleStageFleetInfoNtfMsg notice;
    notice.set_fleet_id(whose.id);
    notice.mutable_fleet_info()->set_fleet_points(whose.points);
    TellFleet(world, listeners, notice);
}

void TellMember(World& world, const SiegeFleet& fleet, uint64_t id) {
    protocol::UpdateFBBattleStageFleetMemberInfoNtfMsg notice;
    *notice.mutable_member() = DescribeMember(world, fleet, id);
    TellFleet(world, fleet, notice);
}

// Unlike TellMember, which tells the whole fleet about one member, this sends each member their
// own description. Members for whom FindPlayer returns null are skipped.
void SendMemberTasks(World& world, const SiegeFleet& fleet) {
    for (const auto& member : fleet.asMatched.members()) {
        Player* player = world.FindPlayer(member.player_id());
        if (!player) continue;
        protocol::UpdateFBBattleStageFleetMemberInfoNtfMsg notice;
        *notice.mutable_member() = DescribeMember(world, fleet, member.player_id());
        player->SendAfterAnswer(notice);
    }
}

// Call this right after the battle's record has been added to the opponent, since it sends the
// last one there. Both fleets hear of the slot, the record and the points of both sides, so
// TellPoints runs four times.
void TellBattle(World& world, const SiegeFleet& own, const SiegeFleet& opponent, int tower) {
    protocol::UpdateFBBattleStageRouteBeAtkedInfoNtfMsg beaten;
    beaten.set_fleet_id(opponent.id);
    *beaten.mutable_route_be_atked_info() = DescribeBeaten(opponent, tower);
    protocol::AddFBBattleStageFleetRouteRecordInfoNtfMsg record;
    record.set_fleet_id(opponent.id);
    *record.mutable_record() = opponent.records.back();
    for (const SiegeFleet* listeners : {&own, &opponent}) {
        TellFleet(world, *listeners, beaten);
        TellFleet(world, *listeners, record);
        TellPoints(world, own, *listeners);
        TellPoints(world, opponent, *listeners);
        SendMemberTasks(world, *listeners);
    }
}

// --- Cut off

// Removes an interrupted attack from the player's number of attacks, so that the player may repeat it.
void TakeBackAttack(World& world, SiegeFleet& own, const SiegeAttack& attack) {
    // Reverses BeginAttack: it lowers the same count, chosen by the same flag, and removes the
    // slot added last, which is the one of the attack just interrupted. With the slot gone,
    // HasAttacked no longer finds this attempt, so a first attack that is repeated counts as a
    // first attack again.
    SiegeMember& counts = own.members[attack.slot.player_id()];
    if (attack.slot.rebattle()) counts.set_rebattle_cnt(counts.rebattle_cnt() - 1);
    else counts.set_battle_cnt(counts.battle_cnt() - 1);
    counts.mutable_battle_route_slots()->RemoveLast();
    TellMember(world, own, attack.slot.player_id());
}

// Settles an attack whose battle was cut off. If it does not count as lost, the attack is taken
// back. If it does, it ends as a defeat and the defenders score, unless another member has beaten
// the slot meanwhile; then the attack stays counted but leaves no record and no points.
void EndCutOffAttack(Player& player, const CutOffBattle& battle) {
    if (battle.mode != protocol::BattleModeFleetBattle) return;
    SiegeFleet* found = AttackingFleetOf(player);
    if (!found || found->isOver) return;
    SiegeFleet &own = *found, &opponent = player.world.Record<Sieges>().fleets.at(own.opponent);
    const SiegeAttack made = own.attacks.extract(player.Id()).mapped();
    if (!battle.countsAsLost) TakeBackAttack(player.world, own, made);
    else if (!IsBeaten(opponent, made.tower, made.slot.slot()))
        EndAttack(player.world, own, opponent, made, false, NowInSeconds());
}

GATHERED(Handlers& handlers) {
    handlers.Add(LoadBattle);
    handlers.Add(StartSiegeAttack);
    handlers.Add(FinishSiegeAttack);
    handlers.AddListener(EndCutOffAttack);
}

}  // namespace

// The end is exclusive: an attack begun at 1000 is under way at 4599 and no longer at 4600.
bool IsUnderWay(const SiegeAttack& attack, uint32_t time) {
    constexpr uint32_t kLongestBattle = 3600;
    return time < attack.begin + kLongestBattle;
}

// Looks the member up with find, so that asking adds no entry for members who have not attacked.
bool HasAttacked(const SiegeFleet& own, uint64_t member, int tower, uint32_t slot) {
    const auto counts = own.members.find(member);
    return counts != own.members.end() &&
           std::ranges::any_of(counts->second.battle_route_slots(), [=](const auto& attack) {
               return attack.route() == tower && attack.slot() == static_cast<int>(slot);
           });
}

// Raises one of the two counts but adds the slot in both cases, so a repeated slot is listed
// twice. TakeBackAttack relies on exactly one slot being added here for each attack.
void BeginAttack(World& world, SiegeFleet& own, const SiegeAttack& attack) {
    SiegeMember& counts = own.members[attack.slot.player_id()];
    if (attack.slot.rebattle()) counts.set_rebattle_cnt(counts.rebattle_cnt() + 1);
    else counts.set_battle_cnt(counts.battle_cnt() + 1);
    auto& place = *counts.add_battle_route_slots();
    place.set_route(attack.tower);
    place.set_slot(static_cast<int>(attack.slot.slot()));
    TellMember(world, own, attack.slot.player_id());
}

// Books the result for both fleets. `own` attacks and `opponent` defends, whoever is told about it
// later. The attack must already have been taken out of own.attacks, as both callers do.
void EndAttack(World& world, SiegeFleet& own, SiegeFleet& opponent, const SiegeAttack& attack, bool wins,
               uint32_t time) {
    const auto& building = *RowOrRefuse<fleet_pvp_route_raw>(attack.tower).Building_Ref();
    const SlotDefence* defence = DefenceAt(opponent, attack.tower, attack.slot.slot());
    // The record is written from the defenders' view: the op_ fields describe the attacker, and
    // defence_win is the opposite of `wins`.
    auto& record = opponent.records.emplace_back();
    record.set_route_cfg_id(attack.tower);
    record.set_slot(static_cast<int>(attack.slot.slot()));
    record.set_op_fleet_member(attack.slot.player_id());
    *record.mutable_op_member_teams() = attack.slot.team();
    record.set_op_total_power(attack.slot.total_power());
    record.set_defence_win(!wins);
    record.set_record_ts(time);
    // An undefended slot has no defence, and the record's fields about the defender then keep
    // their defaults.
    if (defence) {
        record.set_fleet_member(defence->player_id());
        *record.mutable_member_teams() = defence->team();
        record.set_total_power(defence->total_power());
    }
    // Either side can score, but with different amounts. If attack_item_num is 30 and
    // defense_item_num is 10, a win adds 30 to the attackers and a defeat adds 10 to the
    // defenders; nobody loses points.
    if (wins) {
        opponent.towers[attack.tower].beaten.push_back(attack.slot);
        own.points += building.attack_item_num;
        SiegeMember& winner = own.members[attack.slot.player_id()];
        winner.set_player_win_cnt(winner.player_win_cnt() + 1);
    } else {
        opponent.points += building.defense_item_num;
        SiegeMember& winner = opponent.members[record.fleet_member()];
        winner.set_player_defence_win_cnt(winner.player_defence_win_cnt() + 1);
    }
    // Comes last, because the notices are built from the records, beaten slots, points and counts
    // changed above.
    TellBattle(world, own, opponent, attack.tower);
}

}  // namespace sandbox
