/*
 * Answers questions about the siege from one battle, which BattleOfSiege chooses anew on each
 * call. The functions for stage, map and end time fall back to FbstNone or 0 without a battle.
 * GetResourceNum instead reads the player's own fleet data from the service, whatever map is open.
 */
#include "ui/siege/siege_state.h"

#include <algorithm>

#include "config/fleet_pvp_info_raw.h"
#include "config/system_config.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_context.h"
#include "services/siege/fleet_siege_service.h"

namespace {

FleetSiegeData::BattleData* BattleOfSiege() {  // returns null if there is no siege
    const FleetSiegeContext* map = FleetSiegeContext::Get();
    // The open map comes first, so a map of another siege is not mixed with the current siege's
    // stage.
    if (map && map->BattleData) return map->BattleData.get();
    const auto& data = Service<FleetSiegeService>().Data();
    return data ? data->Battle.get() : nullptr;
}

}  // namespace

protocol::FleetBattleStageType StageOfSiege() {
    return BattleOfSiege() ? BattleOfSiege()->Stage() : protocol::FbstNone;
}
int MapOfSiege() { return BattleOfSiege() ? BattleOfSiege()->MapCid() : 0; }
int64_t EndOfStage() { return BattleOfSiege() ? BattleOfSiege()->CurrentStageEndTime() : 0; }

const std::map<int, fleet_pvp_route_raw*>& TowersOfMap(int mapCid) {
    // Static because the function returns a reference, which must stay valid after the call for an
    // unknown map too.
    static const std::map<int, fleet_pvp_route_raw*> kNone;
    fleet_pvp_info_raw* map = fleet_pvp_info_raw::GetData(mapCid);
    return map ? map->RouteConfigDictionary() : kNone;
}

bool CanCountDefenders(bool isOpponent) {
    // The player's own side can be counted in every stage. The opponent's can be counted in stages
    // ordered before FbstMatch and again at FbstEnd, so this depends on the order of the enum's
    // values.
    const protocol::FleetBattleStageType stage = StageOfSiege();
    return !isOpponent || stage < protocol::FbstMatch || stage == protocol::FbstEnd;
}

FleetSiegeResourceInfo GetResourceNum(FleetSiegeResource resource) {
    const auto data = Service<FleetSiegeService>().Data();
    const auto* defences = data && data->AllyTowerDefInfoList ? &*data->AllyTowerDefInfoList : nullptr;
    const auto* members = data && data->AllyFleetMemberPoint ? &*data->AllyFleetMemberPoint : nullptr;
    // Never goes below zero: with a total of 3, 2 used leaves 1, and 5 used leaves 0. Data that
    // has not arrived counts as nothing used.
    const auto left = [](int total, int used) { return FleetSiegeResourceInfo{std::max(0, total - used), total}; };
    switch (resource) {
        case FleetSiegeResource::Defence:
            return left(SystemConfig::FleetSiegePlayerMaxDeploy,
                        defences ? defences->GetPlayerDeployedDefenceTeamCount(OwnPlayerId()) : 0);
        case FleetSiegeResource::Attack:
            return left(SystemConfig::FleetSiegePlayerMaxAttack,
                        members ? members->GetPlayerAttackTowerCount(OwnPlayerId()) : 0);
        case FleetSiegeResource::ReAttack:
            return left(SystemConfig::FleetSiegePlayerMaxReAttack,
                        members ? members->GetPlayerReAttackTowerCount(OwnPlayerId()) : 0);
    }
    return {};
}
