// Loads one scene on top of the main one and makes it the active scene. Dispose() unloads it.
#pragma once

#include "framework/assets/bundled_scene.h"

class AdditiveSceneLoadTask : public Tracked {
public:
    // Each callback is called once, even if the load failed or was disposed.
    std::vector<Callback<void(AdditiveSceneLoadTask&)>> onLoaded;

    // If the scene is already loaded, only activates it.
    void Load(const std::string& scenePath, bool allowSceneActivation);
    void Dispose();  // the task can't be used again

    const std::string& SceneName() const { return mSceneName; }
    const std::string& ScenePath() const { return mScenePath; }
    std::string Error() const { return mSceneAssetRequest ? mSceneAssetRequest->error : ""; }
    bool IsLoading() const { return mIsLoading; }
    bool IsDone() const { return mIsDone; }
    bool IsDisposed() const { return mIsDisposed; }

private:
    void OnLoadEnded();
    void Report();

    std::string mSceneName, mScenePath;
    std::shared_ptr<BundledScene> mSceneAssetRequest;
    bool mIsLoading = false, mIsDone = false, mIsDisposed = false;
};
