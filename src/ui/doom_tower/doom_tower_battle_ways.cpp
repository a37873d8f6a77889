// Defines which screen follows a battle in the tower.
#include "config/doomtower_level_raw.h"
#include "services/battle/battle_info_manager.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/service_manager.h"
#include "ui/battle/battle_ways.h"
#include "ui/doom_tower/doom_tower_window.h"
#include "ui/doom_tower/formation_window.h"
#include "ui/modes/back_to_page.h"

namespace {

// Dereferences the pointer directly, so a tower battle must have been recorded before any of the
// functions below run.
const DoomTowerPveBattleInfo& LastClimb() { return *BattleInfoManager::Instance().LatestDoomTowerPveBattleInfo(); }

// Does nothing after a floor that has no next one.
void OpenNextFloor() {
    if (const auto* next = LastClimb().NextLevelData()) BackToPage<UIDoomTowerFormationWindow>(next);
}

void OpenFormationOfFloor() { BackToPage<UIDoomTowerFormationWindow>(LastClimb().DoomTowerLevelData); }

// Null means that the tower is still running.
const char* TextOfEndOfTower() {
    return Service<DoomTowerService>().DoomTowerData().IsExpired() ? "LOC_DOOM_TOWER_FINISHED" : nullptr;
}

GATHERED(BattleWays& ways) {
    // The entries are positional: the next floor, the formation of the same floor, the map twice,
    // then the text for a tower that has ended.
    ways[protocol::BattleModeDoomTower] = {OpenNextFloor, OpenFormationOfFloor, UIDoomTowerWindow::BackShow,
                                           UIDoomTowerWindow::BackShow, TextOfEndOfTower};
}

}  // namespace
