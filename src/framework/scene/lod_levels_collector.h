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

// What the maker of a model's simpler versions changes in them. The game only carries it.
struct OverrideSettingsForLod {
    bool OverrideLayer = false;
    int Layer = 0;
    bool OverrideShadowCast = false;
    bool ShadowCast = false;
    FIELDS(OverrideLayer, Layer, OverrideShadowCast, ShadowCast)
};

struct LodLevelsCollector {
    bool AlwaysVisibleForLastLodLevel = false;  // beyond the last level, too
    std::vector<OverrideSettingsForLod> OverrideSettingForLods = {{}, {}, {true, 24, true, false}};
    std::vector<LodSingleLevelCollector> LodLevelCollectors;
    FIELDS(AlwaysVisibleForLastLodLevel, OverrideSettingForLods, LodLevelCollectors)

    void UpdateLod(int lodIndex);

private:
    int mCurrentLodIndex = -1;  // the level asked for last
    int mShownLodIndex = -1;
};
