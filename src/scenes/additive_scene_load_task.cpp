/*
 * Runs one load from request to report. Load starts the request, OnLoadEnded activates the scene
 * and Report calls the listeners. Dispose can cut this short and makes later calls of Load do
 * nothing.
 */
#include "scenes/additive_scene_load_task.h"

#include "framework/assets/asset_paths.h"

void AdditiveSceneLoadTask::Load(const std::string& scenePath, bool allowSceneActivation) {
    if (mIsDisposed || mIsLoading) return;
    mScenePath = scenePath;
    // Without a slash, rfind gives npos and npos + 1 wraps to 0, so the whole path is the name.
    mSceneName = scenePath.substr(scenePath.rfind('/') + 1);
    if (mIsDone) {
        if (Scenes::Instance().Find(mSceneName)) OnLoadEnded();
        return;
    }
    mIsLoading = true;
    const bool isBareName = mSceneName == scenePath;  // a name without folders gets no file extension
    mSceneAssetRequest =
        BundledScene::LoadAsync(isBareName ? scenePath : scenePath + GlobalDefine::SCENE_EXT, LoadSceneMode::Additive);
    mSceneAssetRequest->AllowActivation(allowSceneActivation);
    mSceneAssetRequest->WhenDone(Guard(this, &AdditiveSceneLoadTask::OnLoadEnded));
}

void AdditiveSceneLoadTask::OnLoadEnded() {
    mIsLoading = false;
    // A request that ends after Dispose() must not activate its scene or report again.
    if (mIsDisposed) return;
    Scene* scene = mSceneAssetRequest->LoadedScene();
    mIsDone = scene;
    if (scene) Scenes::Instance().SetActive(*scene);
    Report();
}

void AdditiveSceneLoadTask::Report() {
    // Emptying the list first ensures one call per listener, even if a listener adds to the list.
    for (const auto& listener : std::exchange(onLoaded, {})) listener(*this);
}

void AdditiveSceneLoadTask::Dispose() {
    if (std::exchange(mIsDisposed, true)) return;
    // Listeners of an unfinished load still hear of it, with IsDone() false.
    if (std::exchange(mIsLoading, false)) Report();
    onLoaded.clear();
    if (const auto request = std::exchange(mSceneAssetRequest, nullptr)) request->Unload();
}
