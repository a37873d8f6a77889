/*
 * Turns a requested level into enabled and disabled renderers. UpdateLod remembers both the
 * clamped level and the level whose renderers are on, because these differ if an empty level has a
 * replacement or nothing is shown.
 */
#include "framework/scene/lod_levels_collector.h"

#include <algorithm>

void LodSingleLevelCollector::SetEnabled(bool enabled) const {
    for (MeshRenderer* renderer : MeshRenderers)
        if (renderer) renderer->SetEnabled(enabled);
}

void LodLevelsCollector::UpdateLod(int lodIndex) {
    const int count = static_cast<int>(LodLevelCollectors.size());
    if (count == 0) return;
    // Without the flag, one index past the last level is valid and hides the model. With two
    // levels, index 2 then shows nothing, but with the flag it becomes 1.
    const int last = AlwaysVisibleForLastLodLevel ? count - 1 : count;
    const int level = std::clamp(lodIndex, 0, last);
    if (level == mCurrentLodIndex) return;
    // Before the first call any of the renderers may be on, so all levels are switched off once.
    if (mCurrentLodIndex < 0)
        for (const auto& each : LodLevelCollectors) each.SetEnabled(false);
    else if (mShownLodIndex >= 0) LodLevelCollectors[mShownLodIndex].SetEnabled(false);
    mCurrentLodIndex = level;

    mShownLodIndex =
        level < count && !LodLevelCollectors[level].IsValid() ? LodLevelCollectors[level].ReplaceLodIndex : level;
    if (mShownLodIndex >= count) mShownLodIndex = -1;
    if (mShownLodIndex >= 0) LodLevelCollectors[mShownLodIndex].SetEnabled(true);
}
