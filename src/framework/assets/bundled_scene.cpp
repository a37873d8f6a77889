/*
 * Loads a scene in two stages: the bundles first, then the scene itself through Scenes. Without
 * bundles, OnStart goes straight to the second stage. AllowActivation works in both, because the
 * choice is stored and handed on when the load begins.
 */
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
    // Only the file's name is kept: "Assets/Maps/Sea.scene" is loaded as "Resources/Sea.scene".
    const std::string file = std::filesystem::path(path).stem().string() + ".scene";
    Load("Resources/" + file);
}

void BundledScene::Load(const std::string& scenePath) {
    mLoad = Scenes::Instance().LoadAsync(scenePath, mode);
    mLoad->allowActivation = mAllowActivation;
}

void BundledScene::AllowActivation(bool allow) {
    mAllowActivation = allow;
    if (mLoad) mLoad->allowActivation = allow;
}

void BundledScene::Update() {
    if (!mLoad) {
        if (AreLoaded(mBundles, progress)) Load(path);
        return;
    }
    progress = 0.5f + mLoad->progress / 2;
    // While activation is held back, 0.9 counts as ready, as the scene stays null until it is
    // entered.
    const bool isReady = !mAllowActivation && mLoad->progress >= 0.9f;
    if (mLoad->isDone || isReady) Finish(isReady || mLoad->scene ? "" : path + " could not be loaded");
    if (error.empty()) updated.Raise();
}

void BundledScene::Unload() {
    if (!IsDone()) return WhenDone(Unguarded([this] { Unload(); }));
    if (Scene* loaded = LoadedScene(); loaded && mode == LoadSceneMode::Additive)
        Scenes::Instance().UnloadAsync(*loaded);
}
