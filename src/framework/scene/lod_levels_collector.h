// The renderers of a model for each level of detail, of which one level is shown.
#pragma once

#include <vector>

#include "base/names.h"
#include "engine/render/renderer.h"

struct LodSingleLevelCollector {
    std::vector<Ref<MeshRenderer>> MeshRenderers;
    int ReplaceLodIndex = -1;  // the level to show when this one has no renderers; -1 for nothing
    FIELDS(MeshRenderers, ReplaceLodIndex)

    bool IsValid() const { return !MeshRenderers.empty(); }
    void SetEnabled(bool enabled) const;
};

struct LodLevelsCollector {
    bool AlwaysVisibleForLastLodLevel = false;  // beyond the last level, too
    std::vector<LodSingleLevelCollector> LodLevelCollectors;
    FIELDS(AlwaysVisibleForLastLodLevel, LodLevelCollectors)

    void UpdateLod(int lodIndex);

private:
    int mCurrentLodIndex = -1;  // the level asked for last
    int mShownLodIndex = -1;
};
