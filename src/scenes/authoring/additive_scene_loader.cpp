/*
 * Starts all listed scenes at once and reports their progress at the end of each frame until every
 * request is done.
 */
#include "scenes/authoring/additive_scene_loader.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/waits.h"
#include "framework/assets/bundled_scene.h"

void AdditiveSceneLoader::LoadAllScene(std::vector<std::string> paths, Callback<void(float)> callback) {
    sceneArray = std::move(paths);
    // Starts the coroutine without waiting for it.
    LoadAllScene(std::move(callback));
}

Task<> AdditiveSceneLoader::LoadAllScene(Callback<void(float)> callback) {
    if (sceneArray.empty()) co_return callback(1);
    std::vector<std::shared_ptr<BundledScene>> requests;
    for (const std::string& path : sceneArray)
        requests.push_back(BundledScene::LoadAsync(path, LoadSceneMode::Additive));
    for (bool areDone = false; !areDone;) {
        co_await EndOfFrame();
        areDone = true;
        float sum = 0;
        for (const auto& request : requests) {
            areDone = areDone && request->IsDone();
            // With two of three scenes loaded and the third half done, the sum is 2.5; the last
            // call then passes 3.
            sum += request->IsDone() ? 1 : request->progress;
        }
        callback(sum);
    }
}

GATHERED(TextTypes& types) { types.AddComponent<AdditiveSceneLoader>("AdditiveSceneLoader"); }
