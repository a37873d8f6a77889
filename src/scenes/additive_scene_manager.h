// The scenes that windows of the lobby stand before. One at a time lies on top of the port, loaded behind a cover. Each
// has a root with a LevelLightmapData, which brings its light in a scene of the same name with "_light".
#pragma once

#include <map>

#include "base/task.h"
#include "scenes/additive_scene_load_task.h"

class AdditiveSceneManager : public Singleton<AdditiveSceneManager>, public Tracked {
public:
    using OnDone = Callback<void(AdditiveSceneLoadTask&)>;

    void Init() { Dispose(false); }
    void SetMainScene(const std::string& mainScene);
    void Dispose(bool manualRelease);  // without that, the scenes are left to the next main scene

    // False while another scene is loading: nothing happens then. Else it calls back, also when the scene could not be
    // had or is given up meanwhile; the task is not done then.
    bool LoadScene(const std::string& sceneName, bool disposeLastScene, OnDone onDone = {});
    bool IsLoadingScene() const { return mLoad != nullptr; }
    void UnloadCurrentScene(bool dispose, bool showLoadingWindow);  // back to the port

    void ClearLoadedAdditiveScenes();
    void DisposeSceneByName(const std::string& sceneName);
    AdditiveSceneLoadTask* GetSceneLoader(const std::string& sceneName) const;  // null when it is not loaded
    bool IsMainLightmapSceneActive() const;

private:
    struct Load : Tracked {  // its steps end with it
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
