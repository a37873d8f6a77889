// One scene on top of the main one: it is loaded, becomes the active scene, and goes with Dispose().
#pragma once

#include "framework/assets/bundled_scene.h"

class AdditiveSceneLoadTask : public Tracked {
public:
    // Each is called once, and then forgotten: at the end of a load, also of one that failed or was disposed.
    std::vector<Callback<void(AdditiveSceneLoadTask&)>> onLoaded;

    void Load(const std::string& scenePath, bool allowSceneActivation);  // once more: it is made active again
    void Dispose();                                                      // for good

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
