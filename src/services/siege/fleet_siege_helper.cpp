/*
 * Combines the siege's data with the player's fleet, ship bag and config tables to order ships,
 * find open rewards, name the winner and keep defence teams up to date. It holds no state of its
 * own: the siege's data is fetched anew on each call, and outside the stage that a function needs,
 * the helpers give null, which ends in false, None or no action. Ship changes flow the other way,
 * as a stored team is rebuilt from the bag and sent through FleetSiegeService.
 */
#include "services/siege/fleet_siege_helper.h"

#include <climits>
#include <set>
#include <tuple>

#include "config/fleet_pvp_route_raw.h"
#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "services/fleet/fleet_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/fleet_siege_backstage_data.h"
#include "services/profile/own_player.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"

namespace {

using protocol::FleetBattleStageType;

// Returns null if the siege is in another stage.
FleetSiegeData* DataInStage(FleetBattleStageType stage) {
    // The data and its battle can each be null, so both are tested before the stage is read.
    FleetSiegeData* data = Service<FleetSiegeService>().Data().get();
    return data && data->Battle && data->Battle->Stage() == stage ? data : nullptr;
}

// Returns null unless the player's defences can still be changed.
FleetSiegeData* DataOfPreparation() {
    // A result other than null also guarantees AllyTowerDefInfoList, which the callers dereference
    // without a test of their own.
    FleetSiegeData* data = DataInStage(protocol::FbstPrepare);
    return Service<UserService>().Data().FleetInfo && data && data->AllyTowerDefInfoList ? data : nullptr;
}

// Larger keys come first, because SortShipBag negates them. A ship without a table row gets 0 for
// color and nation, and a liked ship gets 1 against 0. An order not listed here gives every ship
// 0, which leaves the sorting to CommonKeyOf.
double KeyOf(const ShipItemData& ship, ShipsOrderType order) {
    const ship_info_raw* row = ship.ShipInfoRaw();
    switch (order) {
        case ShipsOrderType::RANK: return ship.LevelRankAttribute().Rank();
        case ShipsOrderType::LEVEL: return ship.LevelRankAttribute().Level();
        case ShipsOrderType::RARITY: return ship.Rarity();
        case ShipsOrderType::COLOR: return row ? row->color_type : 0;
        case ShipsOrderType::LAST_BATTLE_TIME: return static_cast<double>(ship.TimeStamp);
        case ShipsOrderType::NATION: return row ? row->nation : 0;
        case ShipsOrderType::FAVORITE: return Service<ShipBagService>().IsShipLiked(static_cast<uint32_t>(ship.Id()));
        default: return 0;
    }
}

// Breaks ties between equal keys. Negated fields sort downwards, so at equal rarity level 80 (-80)
// precedes level 60 (-60), while the two ids sort upwards. The ship's own id comes last to
// separate ships that are equal in all else, since the sort is not stable.
auto CommonKeyOf(const ShipItemData& ship) {
    const auto& level = ship.LevelRankAttribute();
    return std::tuple(-ship.Rarity(), -level.Level(), -ship.Star(), -level.Rank(), -ship.TotalPower(), ship.CfgId(),
                      ship.Id());
}

bool HasPointReward(const FleetSiegeData& data) {
    if (!data.AllyResult || !data.AllyFleet) return false;
    // The rank comes from the cups that the fleet had when it was matched, so cups won or lost
    // since then do not change which rewards apply.
    const int rank = SiegeRankOf(data.AllyFleet->FleetProto().fleet_battle_cup());
    const auto& rewards = BackstageDataManager::Instance().GetData<FleetSiegePointBackstageData>();
    // One open reward is enough. With 300 points, rows that need 100, 200 and 400, and 100 already
    // claimed, the row for 200 makes this true.
    return std::ranges::any_of(rewards.GetOriginalConfigList(), [&](const auto& row) {
        return row->rotation_id == data.Battle->MapCid() && row->rank_id == rank &&
               row->need_points <= data.AllyResult->Point() && !data.AllyResult->IsPointTaken(row->need_points);
    });
}

bool HasTaskReward(const FleetSiegeData& data) {
    // A player who has done nothing has no entry, and so no task reward.
    const auto* member =
        data.AllyFleetMemberPoint ? data.AllyFleetMemberPoint->GetPlayerPointDataByPlayerId(OwnPlayerId()) : nullptr;
    return member && std::ranges::any_of(member->tasks(), [](const protocol::CommonTaskDetail& task) {
               return task.is_finished() && !task.is_awarded();
           });
}

}  // namespace

// --- The ship bag

std::string FleetSiegeHelper::GetBagShipSortText(ShipsOrderType order) {
    switch (order) {
        case ShipsOrderType::RANK: return Loc("LOC_SHIP_ORDER_RANK");
        case ShipsOrderType::LEVEL: return Loc("LOC_SHIP_ORDER_LEVEL");
        case ShipsOrderType::RARITY: return Loc("LOC_SHIP_ORDER_RARITY");
        case ShipsOrderType::COLOR: return Loc("LOC_SHIP_ORDER_COLOR");
        case ShipsOrderType::LAST_BATTLE_TIME: return Loc("LOC_SHIP_ORDER_RECENTLY");
        case ShipsOrderType::NATION: return Loc("LOC_SHIP_ORDER_NATION");
        case ShipsOrderType::FAVORITE: return Loc("LOC_SHIP_ORDER_FAVORITE");
        default: return "";
    }
}

void FleetSiegeHelper::SortShipBag(ShipItemList& bag, const std::vector<int>& selected, const std::vector<int>& used,
                                   const std::vector<int>& locked, ShipsOrderType order) {
    std::set<int> placedElsewhere(used.begin(), used.end());
    // Ships of the edited team may also be listed as used; taking them out keeps them among the
    // free ships instead of near the end.
    for (const int id : selected) placedElsewhere.erase(id);
    const std::set<int> barred(locked.begin(), locked.end());
    // Tuples compare from left to right and false sorts before true, so the order is free, used,
    // locked, whatever the keys are. A free ship of rank 1 precedes a used one of rank 3 and a
    // locked one of rank 5. Entries are dereferenced, so the bag must not contain null.
    std::ranges::sort(bag, {}, [&](const auto& ship) {
        const int id = static_cast<int>(ship->Id());
        return std::tuple(barred.contains(id), placedElsewhere.contains(id), -KeyOf(*ship, order), CommonKeyOf(*ship));
    });
}

// --- Rewards

bool FleetSiegeHelper::HasReward() {
    // A player without a fleet is treated like one in the wrong stage: the data stays null and the
    // result is false.
    const FleetSiegeData* data =
        Service<FleetService>().IsPlayerJoinFleet() ? DataInStage(protocol::FbstFinish) : nullptr;
    return data && (HasPointReward(*data) || HasTaskReward(*data));
}

bool FleetSiegeHelper::CanTakeReward() {
    const FleetSiegeData* data = Service<FleetSiegeService>().Data().get();
    if (!data) return false;
    const auto& defences = data->AllyTowerDefInfoList;
    const auto& attacks = data->OpponentTowerBeAtkInfoList;
    // One deployed team or one attack on an opposing tower is enough, and the stage does not
    // matter. Lists that have not arrived count as no participation.
    return (defences && defences->GetPlayerDeployedDefenceTeamCount(OwnPlayerId()) > 0) ||
           (attacks && attacks->GetBeAttackedTimesByPlayer(OwnPlayerId()) > 0);
}

int FleetSiegeHelper::GetFleetSiegeRank() {
    const auto& fleet = Service<UserService>().Data().FleetInfo;
    // Without a fleet, the lowest possible int takes the place of the cups.
    return SiegeRankOf(fleet ? fleet->fleet_battle_cup() : INT_MIN);
}

FleetSiegeHelper::Side FleetSiegeHelper::WitchSideWins() {
    const FleetSiegeData* data = DataInStage(protocol::FbstFinish);
    const fleet_pvp_route_raw* base = data ? MainBaseOf(data->Battle->MapCid()) : nullptr;
    if (!base) return Side::None;
    // Each side's list tells of attacks on its own towers, so a hit in the ally's list means that
    // the ally's base fell. A missing list counts as not fallen, and a missing result as 0 points.
    const auto hasFallen = [&](const auto& towers) { return towers && towers->IsTowerBeAtkFall(base->id); };
    const auto pointsOf = [](const auto& result) { return result ? result->Point() : 0; };
    // Both pairs put the ally before the opponent; swapping one pair would mix up the sides.
    return WinnerOfSiege(hasFallen(data->AllyTowerBeAtkInfoList), hasFallen(data->OpponentTowerBeAtkInfoList),
                         pointsOf(data->AllyResult), pointsOf(data->OpponentResult));
}

// --- Teams

bool FleetSiegeHelper::CheckDefenceTeamUpdate(uint64_t shipId) {
    const FleetSiegeData* data = DataOfPreparation();
    const int id = static_cast<int>(shipId);
    // A null slot means that the ship is in none of the player's defence teams, so there is
    // nothing to send.
    if (!data || !data->AllyTowerDefInfoList->GetDefenceInfoByPlayerIdAndShipId(OwnPlayerId(), id).slot) return false;
    UpdateDefenceTeam(id);
    return true;
}

void FleetSiegeHelper::UpdateDefenceTeam(int shipId) {
    const FleetSiegeData* data = DataOfPreparation();
    // The checks are repeated here because this function can also be called directly.
    if (!data || shipId < 1) return;
    const auto place = data->AllyTowerDefInfoList->GetDefenceInfoByPlayerIdAndShipId(OwnPlayerId(), shipId);
    if (!place.slot) return;
    // The team starts with null in every place and is filled by index, so gaps survive: entries
    // with idx 0 and 2 leave place 1 empty. An index beyond the team's size is skipped.
    ShipItemList team(SystemConfig::PvpFormationMaxMemberNum);
    // Ships are fetched from the bag by id, because the copies in the stored team may hold older
    // data.
    for (const protocol::FleetBattleTeam& entry : place.slot->team())
        if (entry.ship().id() != 0 && entry.idx() < team.size())
            team[entry.idx()] = Service<ShipBagService>().GetShip(entry.ship().id());
    // The request names the same tower and slot and carries the whole team, not just the changed
    // ship.
    Service<FleetSiegeService>().RequestSetDefenceTeam(place.towerCid, static_cast<int>(place.slot->slot()), team);
}

FleetBattleTeams FleetSiegeHelper::TeamDataToProto(const ShipItemList& team) {
    FleetBattleTeams entries;
    for (uint32_t i = 0; i < team.size(); ++i) {
        // Empty places produce no entry, and idx records the position instead: a team of A, null,
        // B gives entries with idx 0 and 2, the form that UpdateDefenceTeam reads.
        if (!team[i]) continue;
        const ShipItemData& ship = *team[i];
        protocol::FleetBattleTeam& entry = *entries.Add();
        entry.set_idx(i);
        protocol::ShipInfo& info = *entry.mutable_ship();
        // Natures are copied from the ship's stored message. A ship without one leaves these
        // fields unset, while the fields below are filled from the item in either case.
        if (const protocol::ShipInfo* known = ship.ShipInfo()) {
            *info.mutable_natures() = known->natures();
            *info.mutable_nature_scrolls() = known->nature_scrolls();
            info.set_reset_nature_times(known->reset_nature_times());
        }
        info.set_id(static_cast<uint32_t>(ship.Id()));
        info.set_cfg_id(static_cast<uint32_t>(ship.ShipCfgId()));
        info.set_rank(static_cast<uint32_t>(ship.LevelRankAttribute().Rank()));
        info.set_lv(static_cast<uint32_t>(ship.LevelRankAttribute().Level()));
        info.set_exp(static_cast<uint32_t>(ship.Exp()));
        info.set_ascension_lv(static_cast<uint32_t>(ship.AscensionLevel()));
        info.set_ship_blessing_lv_id(static_cast<uint32_t>(ship.BlessingLvId()));
        for (uint32_t k = 0; k < ship.Skills().size(); ++k) {
            protocol::ShipSkillInfo& skill = *info.add_skill();
            // The position in the skill list serves as the index, so the list's order must be
            // kept.
            skill.set_idx(k);
            skill.set_lv(static_cast<uint32_t>(ship.Skills()[k]->Level()));
        }
    }
    return entries;
}
