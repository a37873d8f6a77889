/*
 * Prepares the two kinds of battle against another player's team: a raid, from the opponent data
 * sent by the server, and a siege, from ship lists handed over by the caller. Each constructor
 * sets the mode and result, creates Level before LevelData() is used, and fills Opponent slot by
 * slot. Empty slots stay null, so a ship's index is its place in the formation.
 */
#include "battle/records/pvp_battle_infos.h"

#include "config/fleet_pvp_attribute_pool_raw.h"
#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "services/battle/team_power.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"

namespace {

// Returns null if no ship can be made from the slot, which leaves that place empty.
std::shared_ptr<ShipItemData> DefenderOf(const protocol::PvpDefenceTeam::Team& slot) {
    auto ship = ShipItemData::FromServer(slot.ship());
    if (!ship) return nullptr;
    ship->IsPveRobotShip = true;
    ship->SetCrews(CrewsFromServer(slot.crews()));
    return ship;
}

}  // namespace

PvpRaidBattleInfo::PvpRaidBattleInfo(const raid_rank_info_raw& arena, const protocol::OpponentData::Info& opponent)
    : OpponentPlayerInfo(opponent) {
    ModeType = protocol::BattleModePvpRaid;
    BattleResult = std::make_unique<PvpRaidBattleResult>();
    Level = std::make_shared<PvpRaidBattleLevelRaw>();
    LevelData().Init(arena);
    // All slots exist from the start, so they can be filled by index in any order. A negative cup
    // count becomes 0: -15 gives 0.
    Opponent =
        OpponentTeam{.ships = TeamShips(SystemConfig::PvpFormationMaxMemberNum), .cupNum = std::max(0, opponent.cup())};
    for (const auto& slot : opponent.team().defence())
        if (slot.idx() < Opponent->ships.size() && !Opponent->ships[slot.idx()])
            Opponent->ships[slot.idx()] = DefenderOf(slot);
}

uint32_t FleetSiegeAllyInfo::TeamPower() const { return PowerOfTeam(shipList, protocol::BattleModeFleetBattle); }

FleetSiegeBattleInfo::FleetSiegeBattleInfo(int towerCid, int slot, FleetSiegeOpponentInfo opponent,
                                           FleetSiegeAllyInfo ally)
    : towerCid(towerCid), slot(slot), opponentInfo(std::move(opponent)), allyInfo(std::move(ally)) {
    ModeType = protocol::BattleModeFleetBattle;
    BattleResult = std::make_unique<FleetSiegeBattleResult>();
    // Without siege data the attributes stay empty, and so do the auras taken from them.
    if (const auto& siege = Service<FleetSiegeService>().Data(); siege && siege->TowerAttribute)
        attributes = siege->TowerAttribute->GetAttributeConfigListByTowerCid(towerCid);
    for (const fleet_pvp_attribute_pool_raw* attribute : attributes)
        if (fleet_pvp_aura_raw* aura = attribute ? attribute->Aura_Ref() : nullptr) FleetAuras.push_back(aura);
    // Reads the member because the parameter ally has already been moved from.
    InitPlayerTeam(ToBattleTeamInfoArr(allyInfo.shipList));
    Level = std::make_shared<FleetSiegeBattleLevelRaw>();
    const auto& route = Need(fleet_pvp_route_raw::GetData(towerCid), "route of the tower");
    LevelData().Init(Need(route.Building_Ref(), "building of the tower"));

    Opponent.emplace().name = opponentInfo.playerName;
    const auto& crews = opponentInfo.crewInfosList;
    for (size_t i = 0; i < opponentInfo.shipList.size(); ++i) {
        const auto& defender = opponentInfo.shipList[i];
        // The battle gets its own copies, so setting crews below doesn't change the ships in
        // opponentInfo.
        const auto& copy = Opponent->ships.emplace_back(defender ? defender->Clone() : nullptr);
        // The crew list may be shorter than the ship list: with 5 ships and 3 crews, the last two
        // ships get an empty crew.
        if (copy) copy->SetCrews(i < crews.size() ? CrewsFromServer(crews[i]) : CrewList());
    }
}

// Keeps one entry per slot. For a ship, null and a ship, entries 0 and 2 are filled in, while
// entry 1 stays default, without even its idx set.
BattleTeam FleetSiegeBattleInfo::ToBattleTeamInfoArr(const TeamShips& shipList) {
    BattleTeam team(shipList.size());
    for (uint32_t i = 0; i < team.size(); ++i) {
        if (!shipList[i]) continue;
        team[i].set_idx(i);
        team[i].set_ship_id(shipList[i]->Id());
        team[i].set_power(shipList[i]->TotalPowerInt());
    }
    return team;
}
