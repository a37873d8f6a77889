// The lighting scenarios of a scene. Each may have baked light, and an additive scene with sun and sky, which becomes
// the active scene.
#pragma once

#include "engine/render/lightmaps.h"
#include "framework/assets/bundled_scene.h"

struct SphericalHarmonics {
    std::vector<float> coefficients;  // nine each for red, green and blue
    FIELDS(coefficients)
};

struct LightingScenarioData {
    struct RendererInfo {
        Ref<Renderer> renderer;
        int lightmapIndex = 0;
        Vector4 lightmapOffsetScale{1, 1, 0, 0};
        FIELDS(renderer, lightmapIndex, lightmapOffsetScale)
    };

    // Contains only renderers whose lightmap index or offset differs from the one set in the renderer.
    std::vector<RendererInfo> rendererInfos;
    std::vector<std::shared_ptr<Image>> lightmaps, lightmapsDir, shadowMasks;
    LightmapsMode lightmapsMode = LightmapsMode::NonDirectional;
    std::vector<SphericalHarmonics> lightProbes;
    bool hasRealtimeLights = false;
    FIELDS(rendererInfos, lightmaps, lightmapsDir, shadowMasks, lightmapsMode, lightProbes, hasRealtimeLights)
};

class LevelLightmapData : public Component {
public:
    bool latestBuildHasReltimeLights = false;
    std::vector<LightingScenarioData> lightingScenariosData;  // if empty, nothing is baked
    std::vector<std::string> lightingScenesNames;  // by scenario; empty or missing if the scenario has no scene
    std::vector<std::string> lightingScenesPaths;  // by scenario; if missing, the scene is loaded by its name
    int defaultLightingScenarioIndex = 0;          // if negative, there is no default
    int lightingScenariosCount = 0;                // number of scenarios with light probes
    bool verbose = false;
    FIELDS(latestBuildHasReltimeLights, lightingScenariosData, lightingScenesNames, lightingScenesPaths,
           defaultLightingScenarioIndex, lightingScenariosCount, verbose)

    void LoadLightingScenario(int index);
    bool IsSwitching() const { return !mHasStarted || (m_SwitchSceneCoroutine && !m_SwitchSceneCoroutine->IsDone()); }

    // --- The steps of a switch
    Task<> SwitchSceneCoroutine(int unloadIndex, int loadIndex);
    void UnloadLightingScene();
    Task<> LoadLightingScene(int index);
    std::vector<LightmapData> LoadLightmaps(int index) const;
    void ApplyRendererInfo(const std::vector<LightingScenarioData::RendererInfo>& infos) const;
    void LoadLightProbes(int index) const;
    void PrepareLightProbeArrays();
    std::vector<LightProbe> DeserializeLightProbes(int index) const;
    void UnloadLightingSceneOnDisable();

    void Start() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    const LightingScenarioData* BakedOf(int index) const;
    void StopSwitching();

    int currentLightingScenario = -1, previousLightingScenario = -1;
    std::optional<Task<>> m_SwitchSceneCoroutine;
    std::vector<std::vector<LightProbe>> lightProbesRuntime;
    std::shared_ptr<BundledScene> sceneAssetRequest;
    bool mHasStarted = false;
};

// The lighting of a battle's scene. Its scenarios are the times of day.
class BattleLevelLightmapData : public LevelLightmapData {
public:
    static inline Ref<BattleLevelLightmapData> sInstance;
    // Called once, when the next instance awakes. The listener can then choose the default scenario.
    static inline Callback<void()> OnBattleLevelLightmapLoadedListener;

    void Awake() override;
};
