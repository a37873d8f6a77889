#include "ui/siege/siege_state.h"

#include <algorithm>

#include "config/system_config.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_context.h"
#include "services/siege/fleet_siege_service.h"

protocol::FleetBattleStageType StageOfSiege() {
    const FleetSiegeContext* map = FleetSiegeContext::Get();
    if (map && map->BattleData) return map->BattleData->Stage();
    const auto& data = Service<FleetSiegeService>().Data();
    return data && data->Battle ? data->Battle->Stage() : protocol::FbstNone;
}

FleetSiegeResourceInfo GetResourceNum(FleetSiegeResource resource) {
    const auto data = Service<FleetSiegeService>().Data();
    const auto* defences = data && data->AllyTowerDefInfoList ? &*data->AllyTowerDefInfoList : nullptr;
    const auto* members = data && data->AllyFleetMemberPoint ? &*data->AllyFleetMemberPoint : nullptr;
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
