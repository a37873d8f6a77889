// The renderers of a model for each level of detail. Only one level is shown.
#pragma once

#include <vector>

#include "base/names.h"
#include "engine/render/renderer.h"

struct LodSingleLevelCollector {
    std::vector<Ref<MeshRenderer>> MeshRenderers;
    int ReplaceLodIndex = -1;  // level to show if this one has no renderers; -1 for none
    FIELDS(MeshRenderers, ReplaceLodIndex)

    bool IsValid() const { return !MeshRenderers.empty(); }
    void SetEnabled(bool enabled) const;
};

// For the tool that creates simplified models. The game doesn't use these settings.
struct OverrideSettingsForLod {
    bool OverrideLayer = false;
    int Layer = 0;
    bool OverrideShadowCast = false;
    bool ShadowCast = false;
    FIELDS(OverrideLayer, Layer, OverrideShadowCast, ShadowCast)
};

struct LodLevelsCollector {
    bool AlwaysVisibleForLastLodLevel = false;  // keeps the model visible beyond the distance of its last level
    std::vector<OverrideSettingsForLod> OverrideSettingForLods = {{}, {}, {true, 24, true, false}};
    std::vector<LodSingleLevelCollector> LodLevelCollectors;
    FIELDS(AlwaysVisibleForLastLodLevel, OverrideSettingForLods, LodLevelCollectors)

    void UpdateLod(int lodIndex);

private:
    int mCurrentLodIndex = -1;
    int mShownLodIndex = -1;
};
