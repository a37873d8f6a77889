// The ways in which a scene can be lit. Each has a scene of its own, with the sun and the sky, that comes on top and
// becomes the active one.
#pragma once

#include "engine/scene/component.h"
#include "framework/assets/bundled_scene.h"

class LevelLightmapData : public Component {
public:
    std::vector<std::string> lightingScenesNames;  // an empty one: none
    int defaultLightingScenarioIndex = 0;          // below 0: none
    FIELDS(lightingScenesNames, defaultLightingScenarioIndex)

    // TODO(LightingScenarioData): the baked lightmaps and probes of each, put in place when its scene is there.
    void LoadLightingScenario(int index);
    bool IsSwitching() const { return sceneAssetRequest && !mHasSwitched; }

    void OnEnable() override { LoadLightingScenario(defaultLightingScenarioIndex); }
    void OnDisable() override { UnloadLightingScene(); }

private:
    void UnloadLightingScene();

    int currentLightingScenario = -1;
    std::shared_ptr<BundledScene> sceneAssetRequest;
    bool mHasSwitched = false;
};
