// Changes the main scene: shows the loading screen, loads the scene, then enters its view.
#pragma once

#include "base/task.h"
#include "engine/scene/scenes.h"
#include "framework/assets/bundled_scene.h"
#include "ui/common/ui_scene_loading_window.h"

struct SceneLoadAttribute {
    std::string Tag;  // the scene's name
};

// Call after a failed load. Waits until the player chooses to retry.
Task<> PlayerTriesAgain(std::string error);

class SceneLoadBase : public Tracked {
public:
    explicit SceneLoadBase(std::string sceneName) : mSceneName(std::move(sceneName)) {}
    virtual ~SceneLoadBase() = default;

    Callback<void(float)> OnProgress;  // from 0 to 1
    Callback<void()> OnStartLoad, OnPreSceneLoad, OnPostSceneLoad, OnLoadCompleted;

    const std::string& SceneName() const { return mSceneName; }
    void Start();

protected:
    // A step after the scene is loaded. It reports its progress from 0 to 1, and is complete at 1. All steps run
    // concurrently.
    using PostLoadDelegate = Callback<void(Callback<void(float)> onProgress)>;
    void RegisterPostLoad(PostLoadDelegate step) { mPostLoadHandlers.push_back({std::move(step)}); }

    virtual std::string GetLoadingComponentUrl() const;  // empty for no loading screen
    virtual void OnAllLoaded();
    void HideLoadingWindow();
    void LetGoOfLoadingWindow();  // allows the next scene load to close the loading screen
    void EnterSceneView();

private:
    struct PostLoadHandler {
        PostLoadDelegate step;
        float progress = 0;
    };

    void OnLoadingViewLoaded(UIWindow* window);
    Task<> LoadSceneLevel();
    Task<> LoadScene();
    void SetSceneProgress(float progress);
    void UpdateProgress();

    const std::string mSceneName;
    std::vector<PostLoadHandler> mPostLoadHandlers;
    float mSceneProgress = 0;
    bool mSceneLoaded = false;
    Ref<UIWindow> mLoadingWindow;
};

class SceneLoadManager : public ManagerBaseWithAttr<SceneLoadManager, SceneLoadBase, SceneLoadAttribute, std::string> {
public:
    Event<const std::string&> onSceneStartLoad, onSceneLoadCompleted;
    Event<const std::string&, float> onSceneLoadingProgress;

    void Init() override;
    SceneLoadBase& GetSceneLoad(const std::string& scene);
    void LoadScene(const std::string& scene);  // no effect if the scene is the current one

    const std::string& CurrentScene() const { return mCurrentScene; }
    const std::string& CurrentLoadingScene() const { return mCurrentLoadingScene; }  // empty if no scene is loading
    const std::string& LastScene() const { return mLastScene; }

private:
    void OnSceneStartLoad();
    void OnSceneLoadingProgress(float percent);
    void OnCompleted();

    std::unordered_map<std::string, std::unique_ptr<SceneLoadBase>> mSceneLoads;
    std::string mCurrentScene, mCurrentLoadingScene, mLastScene;
    float mLastTrackProgress = 0;
};
