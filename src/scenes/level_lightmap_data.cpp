#include "scenes/level_lightmap_data.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void LevelLightmapData::LoadLightingScenario(int index) {
    if (index == currentLightingScenario || index < 0 || index >= std::ssize(lightingScenesNames)) return;
    UnloadLightingScene();
    currentLightingScenario = index;
    if (lightingScenesNames[index].empty()) return;
    mHasSwitched = false;
    sceneAssetRequest = BundledScene::LoadAsync(lightingScenesNames[index], LoadSceneMode::Additive);
    sceneAssetRequest->WhenDone(Unguarded([lights = Ref(this), request = sceneAssetRequest.get()] {
        if (!lights || lights->sceneAssetRequest.get() != request)
            return request->Unload();  // nobody wants it any more
        lights->mHasSwitched = true;
        if (Scene* scene = request->LoadedScene()) Scenes::Instance().SetActive(*scene);
    }));
}

void LevelLightmapData::UnloadLightingScene() {
    currentLightingScenario = -1;
    if (const auto request = std::exchange(sceneAssetRequest, nullptr)) request->Unload();
}

GATHERED(TextTypes& types) { types.AddComponent<LevelLightmapData>("LevelLightmapData"); }
