// Where the player goes after a battle against the fleet's boss.
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/battle/battle_ways.h"
#include "ui/fleet_boss/fleet_boss_window.h"
#include "ui/fleet_boss/formation_window.h"

namespace {

GATHERED(BattleWays& ways) {
    ways[protocol::BattleModeFleetBoss] = {
        .team = UIFleetBossFormationWindow::BackShow, .map = UIFleetBossWindow::BackShow, .textOfEnd = [] {
            return Service<FleetService>().IsPlayerJoinFleet() ? nullptr : "LOC_FLEET_LEFT";
        }};
}

}  // namespace
