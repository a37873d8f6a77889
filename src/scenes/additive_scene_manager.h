// Loads the scenes behind the lobby's windows on top of the port, one at a time. The LevelLightmapData of each scene
// loads its light from a scene of the same name with the suffix "_light".
#pragma once

#include <map>

#include "base/task.h"
#include "scenes/additive_scene_load_task.h"

class AdditiveSceneManager : public Singleton<AdditiveSceneManager>, public Tracked {
public:
    using OnDone = Callback<void(AdditiveSceneLoadTask&)>;

    void Init() { Dispose(false); }
    void SetMainScene(const std::string& mainScene);
    void Dispose(bool manualRelease);  // if false, the scenes stay until the main scene changes

    // Returns false while another scene is loading. Otherwise calls back, even if the load fails or is cancelled;
    // IsDone() of the passed task is false then.
    bool LoadScene(const std::string& sceneName, bool disposeLastScene, OnDone onDone = {});
    bool IsLoadingScene() const { return mLoad != nullptr; }
    void UnloadCurrentScene(bool dispose, bool showLoadingWindow);  // shows the port again

    void ClearLoadedAdditiveScenes();
    void DisposeSceneByName(const std::string& sceneName);
    AdditiveSceneLoadTask* GetSceneLoader(const std::string& sceneName) const;  // null if not loaded
    bool IsMainLightmapSceneActive() const;

private:
    struct Load : Tracked {  // destroying it stops the load's coroutines
        std::string sceneName;
        std::vector<OnDone> onDone;
    };

    static Task<> RunLoad(Load& load, bool disposeLastScene);
    static Task<> RunUnload(AdditiveSceneManager& manager, bool dispose);
    void EndLoad(bool hasScene);
    void LeaveCurrentScene(bool dispose);
    Scene* HomeScene() const;

    std::map<std::string, std::unique_ptr<AdditiveSceneLoadTask>> mSceneLoaders;
    Ref<AdditiveSceneLoadTask> mCurrentSceneLoadTask;
    std::unique_ptr<Load> mLoad;
    std::string mMainScene, mMainLightmapScene;
};
