#include "framework/assets/bundled_scene.h"

#include <filesystem>
#include <stdexcept>

#include "framework/assets/bundled_asset.h"

std::shared_ptr<BundledScene> BundledScene::LoadAsync(const std::string& alias, LoadSceneMode mode) {
    if (alias.empty()) throw std::invalid_argument("assetPath");
    const auto& versions = Versions::Instance();
    const auto loading = versions.FuncCreateScene(versions.GetActualPath(alias), mode);
    loading->Start();
    return loading;
}

void BundledScene::OnStart() {
    mBundles = LoadBundles(path);
    if (!mBundles.empty()) return;
    const std::string file = std::filesystem::path(path).stem().string() + ".scene";
    mLoad = Scenes::Instance().LoadAsync("Resources/" + file, mode);
}

void BundledScene::Update() {
    if (!mLoad) {
        if (AreLoaded(mBundles, progress)) mLoad = Scenes::Instance().LoadAsync(path, mode);
        return;
    }
    progress = 0.5f + mLoad->progress / 2;
    updated.Raise();
    if (!mLoad->isDone) return;
    scene = mLoad->scene;
    Finish(scene ? "" : path + " could not be loaded");
    mBundles.clear();
}

void BundledScene::Unload() {
    if (Scene* loaded = scene; loaded && mode == LoadSceneMode::Additive) Scenes::Instance().UnloadAsync(*loaded);
}
