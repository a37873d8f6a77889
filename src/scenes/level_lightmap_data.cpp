/*
 * Switches a level between lighting scenarios, each made of an optional additive scene and
 * optional baked data. A switch runs as a coroutine: it unloads the old scene, loads the new one,
 * sets the light probes, then assigns lightmaps to renderers and publishes the textures. The baked
 * light goes into the global Lightmaps object, so disabling the component clears it and remembers
 * the scenario for the next enable. An index of -1 stands for no scenario.
 */
#include "scenes/level_lightmap_data.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/waits.h"

namespace {

template <class T>
T EntryOrNone(const std::vector<T>& list, int index) {
    // Lists may be shorter than the scenario count; a missing entry becomes an empty string, a
    // null reference or zero.
    return index >= 0 && index < std::ssize(list) ? list[index] : T();
}

}  // namespace

void LevelLightmapData::Start() {
    mHasStarted = true;
    // Must precede loading, which takes the probes from the arrays built here.
    PrepareLightProbeArrays();
    if (defaultLightingScenarioIndex >= 0) LoadLightingScenario(defaultLightingScenarioIndex);
}

void LevelLightmapData::OnEnable() {
    // Resumes the scenario that OnDisable saved. With -1 there is nothing to resume, and the first
    // load is left to Start.
    if (previousLightingScenario != -1) LoadLightingScenario(previousLightingScenario);
}

// Also removes the baked light, so that it doesn't affect other scenes.
void LevelLightmapData::OnDisable() {
    UnloadLightingSceneOnDisable();
    // A scenario without baked data has published no light of its own, so the global light is left
    // as it is.
    if (BakedOf(currentLightingScenario)) {
        Lightmaps::Instance().Set({});
        Lightmaps::Instance().SetProbes({});
    }
    // Resetting the current index matters: otherwise LoadLightingScenario would take the saved
    // scenario for the active one and return early on the next enable.
    previousLightingScenario = std::exchange(currentLightingScenario, -1);
}

void LevelLightmapData::UnloadLightingSceneOnDisable() {
    // Stops the switch first, so that it can't go on with a scene that is being unloaded.
    StopSwitching();
    UnloadLightingScene();
}

const LightingScenarioData* LevelLightmapData::BakedOf(int index) const {
    return index >= 0 && index < std::ssize(lightingScenariosData) ? &lightingScenariosData[index] : nullptr;
}

void LevelLightmapData::LoadLightingScenario(int index) {
    if (index == currentLightingScenario || index < 0) return;
    // On a first load both indices are equal, which tells the coroutine to unload nothing. Loading
    // 2 first passes (2, 2); going on to 3 passes (2, 3).
    previousLightingScenario = currentLightingScenario == -1 ? index : currentLightingScenario;
    currentLightingScenario = index;
    if (const LightingScenarioData* baked = BakedOf(index)) Lightmaps::Instance().mode = baked->lightmapsMode;
    StopSwitching();
    m_SwitchSceneCoroutine = SwitchSceneCoroutine(previousLightingScenario, index);
}

void LevelLightmapData::StopSwitching() {
    m_SwitchSceneCoroutine.reset();
    Tasks::Instance().StopAllOf(*this);
}

Task<> LevelLightmapData::SwitchSceneCoroutine(int unloadIndex, int loadIndex) {
    if (unloadIndex != loadIndex) UnloadLightingScene();
    co_await LoadLightingScene(loadIndex);
    const LightingScenarioData* baked = BakedOf(loadIndex);
    if (!baked) co_return;
    // No wait separates these steps, so the renderers' indices and the textures they refer to
    // change together.
    auto lightmaps = LoadLightmaps(loadIndex);
    ApplyRendererInfo(baked->rendererInfos);
    Lightmaps::Instance().Set(std::move(lightmaps));
}

void LevelLightmapData::UnloadLightingScene() {
    // Clears the member before unloading, so a second call does nothing.
    if (const auto request = std::exchange(sceneAssetRequest, nullptr)) request->Unload();
}

Task<> LevelLightmapData::LoadLightingScene(int index) {
    if (const std::string name = EntryOrNone(lightingScenesNames, index); !name.empty()) {
        const std::string path = EntryOrNone(lightingScenesPaths, index);
        const auto request = BundledScene::LoadAsync(path.empty() ? name : path, LoadSceneMode::Additive);
        // Stored before the wait, so that a scene still being loaded can be unloaded too.
        sceneAssetRequest = request;
        co_await Done(request);
        if (Scene* scene = request->LoadedScene()) Scenes::Instance().SetActive(*scene);
    }
    // Waits even if the scenario has no scene of its own, so the probes are not set in the middle
    // of a frame.
    co_await EndOfFrame();
    if (BakedOf(index)) LoadLightProbes(index);
}

std::vector<LightmapData> LevelLightmapData::LoadLightmaps(int index) const {
    const LightingScenarioData* baked = BakedOf(index);
    if (!baked || baked->lightmaps.empty()) {
        LogWarning("No lightmaps stored in scenario {}", index);
        return {};
    }
    const bool hasDirections = baked->lightmapsMode != LightmapsMode::NonDirectional;
    std::vector<LightmapData> maps;
    // The colour maps set the count. Missing direction maps or shadow masks become null, which
    // keeps the positions that the renderers' lightmap indices refer to.
    for (int i = 0; i < std::ssize(baked->lightmaps); ++i)
        maps.push_back({baked->lightmaps[i], hasDirections ? EntryOrNone(baked->lightmapsDir, i) : nullptr,
                        EntryOrNone(baked->shadowMasks, i)});
    return maps;
}

void LevelLightmapData::ApplyRendererInfo(const std::vector<LightingScenarioData::RendererInfo>& infos) const {
    for (size_t k = 0; k < infos.size(); ++k) {
        const auto& info = infos[k];
        // A renderer that is gone is reported and skipped; the others still get their lightmaps.
        if (info.renderer) Lightmapped::Place(*info.renderer, info.lightmapIndex, info.lightmapOffsetScale);
        else LogWarning("Please Re-bake lighting map data,  error in applyRendererInfo at index: {}", k);
    }
}

void LevelLightmapData::LoadLightProbes(int index) const {
    if (index < 0 || index >= std::ssize(lightProbesRuntime))
        return LogWarning("Warning, error when trying to load lightprobes for scenario {}", index);
    Lightmaps::Instance().SetProbes(lightProbesRuntime[index]);
}

void LevelLightmapData::PrepareLightProbeArrays() {
    lightProbesRuntime.clear();
    // A scenario without baked data adds an empty entry, so positions in this list stay equal to
    // scenario indices.
    for (int i = 0; i < lightingScenariosCount; ++i) lightProbesRuntime.push_back(DeserializeLightProbes(i));
}

std::vector<LightProbe> LevelLightmapData::DeserializeLightProbes(int index) const {
    std::vector<LightProbe> probes;
    if (const LightingScenarioData* baked = BakedOf(index))
        for (const SphericalHarmonics& stored : baked->lightProbes) {
            LightProbe& probe = probes.emplace_back();
            // Splits the flat list into three rows of nine: coefficient 13 goes to probe[1][4].
            for (int i = 0; i < 27; ++i) probe[i / 9][i % 9] = EntryOrNone(stored.coefficients, i);
        }
    return probes;
}

void BattleLevelLightmapData::Awake() {
    // The newest instance wins: the object of an earlier one is destroyed at once, before the
    // pointer is replaced.
    if (sInstance) sInstance->Owner().DestroyNow();
    sInstance = this;
    // The listener is taken out before it is called, so it runs once, and one registered during
    // the call is kept for the next instance. It runs after sInstance is set and can use it.
    std::exchange(OnBattleLevelLightmapLoadedListener, {})();
}

GATHERED(TextTypes& types) {
    types.AddComponent<LevelLightmapData>("LevelLightmapData");
    types.AddComponent<BattleLevelLightmapData>("BattleLevelLightmapData");
}
