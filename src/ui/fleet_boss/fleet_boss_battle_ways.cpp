// Defines which screen follows a battle against the fleet's boss.
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/battle/battle_ways.h"
#include "ui/fleet_boss/fleet_boss_window.h"
#include "ui/fleet_boss/formation_window.h"

namespace {

// Returns why the player can no longer attack the boss, or null.
const char* TextOfEnd() {
    auto& fleets = Service<FleetService>();
    if (!fleets.IsPlayerJoinFleet()) return "LOC_FLEET_LEFT";
    const FleetBossDifficultyData* boss = fleets.FleetBossDataManager().GetCurrentBossDifficultyData();
    return boss && boss->IsLocked ? "LOC_FLEET_BOSS_CLICK_LOCKED_BOSS" : nullptr;
}

GATHERED(BattleWays& ways) {
    ways[protocol::BattleModeFleetBoss] = {
        .team = UIFleetBossFormationWindow::BackShow, .map = UIFleetBossWindow::BackShow, .textOfEnd = TextOfEnd};
}

}  // namespace
