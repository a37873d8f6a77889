// The ways in which a scene can be lit. Each may have baked light, and a scene of its own, with the sun and the sky,
// that comes on top and becomes the active one.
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

    std::vector<RendererInfo> rendererInfos;  // of those that lie elsewhere in these lightmaps than they say themselves
    std::vector<std::shared_ptr<Image>> lightmaps, lightmapsDir, shadowMasks;
    LightmapsMode lightmapsMode = LightmapsMode::NonDirectional;
    std::vector<SphericalHarmonics> lightProbes;
    bool hasRealtimeLights = false;
    FIELDS(rendererInfos, lightmaps, lightmapsDir, shadowMasks, lightmapsMode, lightProbes, hasRealtimeLights)
};

class LevelLightmapData : public Component {
public:
    bool latestBuildHasReltimeLights = false;
    std::vector<LightingScenarioData> lightingScenariosData;  // none: nothing is baked
    std::vector<std::string> lightingScenesNames;             // an empty one, or none: it has no scene
    std::vector<std::string> lightingScenesPaths;             // none: it is found by its name
    int defaultLightingScenarioIndex = 0;                     // below 0: none
    int lightingScenariosCount = 0;                           // of those that have probes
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

// That of a battle's scene, whose scenarios are the times of day.
class BattleLevelLightmapData : public LevelLightmapData {
public:
    static inline Ref<BattleLevelLightmapData> sInstance;
    // Called once, when the next one wakes: in time to choose its default.
    static inline Callback<void()> OnBattleLevelLightmapLoadedListener;

    void Awake() override;
};
