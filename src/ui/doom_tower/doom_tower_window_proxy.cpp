/*
 * Turns the points of the map into floor models for the current rotation and difficulty and passes
 * them to the listeners. The list is rebuilt from nothing on each call, so references to its
 * earlier elements become invalid.
 */
#include "ui/doom_tower/doom_tower_window_proxy.h"

#include "scenes/battle_mode_map.h"
#include "services/doom_tower/doom_tower_service.h"
#include "services/service_manager.h"

void DoomTowerWindowProxy::InitDoomTower() {
    const DoomTowerData& tower = Service<DoomTowerService>().DoomTowerData();
    mDoomTowerItemModels.clear();
    if (const auto* points = DoomTowerPointCollector::Instance())
        for (const auto& point : points->Points) {
            // The id of a point serves as the floor's index in the level lookup, and values below
            // 1 are left out.
            if (!point || point->Id <= 0) continue;
            const auto* level = doomtower_level_raw::GetData(doomtower_level_raw::GetDoomTowerLevelId(
                tower.GetRotationOrder(), static_cast<int>(tower.CurDoomTowerDifficulty), point->Id));
            if (!level) continue;
            // The lock is tested first, so Current means unlocked and not yet done.
            mDoomTowerItemModels.push_back({level, point,
                                            !tower.IsDoomTowerLevelUnlock(*level) ? EDoomTowerState::Locked
                                            : tower.CheckIsLevelDone(level->id)   ? EDoomTowerState::Done
                                                                                  : EDoomTowerState::Current});
        }
    // Raised even for an empty list, which lets listeners remove old markers.
    OnInitDoomTowerItems.Raise(mDoomTowerItemModels);
}
