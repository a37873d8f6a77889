/*
 * Shows one extra scene at a time on top of the main scene. LoadScene creates mLoad and starts
 * RunLoad, which covers the screen, leaves the current scene, loads the new one and finishes in
 * EndLoad, where the screen is uncovered and the waiting callbacks run. mLoad is set while a load
 * is under way, and cancelling also goes through EndLoad. A scene left without disposal keeps its
 * loader in mSceneLoaders, so it can come back without another load. Leaving a scene makes
 * HomeScene() active again.
 */
#include "scenes/additive_scene_manager.h"

#include "base/under_way.h"
#include "engine/waits.h"
#include "scenes/level_lightmap_data.h"
#include "ui/common/loading/background_scene_cover.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float kCoverSeconds = 0.25f;

// A cover from the previous change may still be fading out, so that is stopped before the
// coroutine goes on.
auto CoverScene() {
    return WaitFor([](auto done) {
        UIWindowManager::Instance().ShowWindow<UIShipBackgroundSceneLoadingWindow>(
            Unguarded([done](UIShipBackgroundSceneLoadingWindow* cover) {
                cover->KillFadeOut();
                done();
            }));
    });
}

void UncoverScene() {
    auto* cover = UIWindowManager::Instance().GetWindow<UIShipBackgroundSceneLoadingWindow>();
    if (cover && cover->Visible()) cover->TransitionHide();
}

// Sets underWay.work in every frame while a scene is changing. Stops when the given object is destroyed.
Task<> SayThatItIsUnderWay(Tracked&) {
    for (;; co_await NextFrame()) underWay.work = "the change of a scene";
}

LevelLightmapData* LightsOf(const std::string& sceneName) {
    if (const Scene* scene = Scenes::Instance().Find(sceneName))
        for (const auto& root : scene->Roots())
            if (auto* lights = root->GetComponent<LevelLightmapData>()) return lights;
    return nullptr;
}

}  // namespace

void AdditiveSceneManager::SetMainScene(const std::string& mainScene) {
    mMainScene = mainScene;
    mMainLightmapScene = fmt::format("{}_lightmap", mainScene);
}

// Ends a running load first, so that its callbacks are answered while the loaders still exist.
// Without manualRelease, the loaders are dropped without a call of Dispose().
void AdditiveSceneManager::Dispose(bool manualRelease) {
    if (mLoad) EndLoad(false);
    mCurrentSceneLoadTask = nullptr;
    if (manualRelease)
        for (const auto& [name, task] : mSceneLoaders) task->Dispose();
    mSceneLoaders.clear();
    mMainScene.clear();
}

// A second request for the scene being loaded joins its callbacks, and its disposeLastScene has no
// effect. For the current scene, onDone runs before this returns.
bool AdditiveSceneManager::LoadScene(const std::string& sceneName, bool disposeLastScene, OnDone onDone) {
    if (mLoad) {
        if (mLoad->sceneName != sceneName) return false;
        mLoad->onDone.push_back(std::move(onDone));
    } else if (mCurrentSceneLoadTask && mCurrentSceneLoadTask->SceneName() == sceneName) {
        onDone(*mCurrentSceneLoadTask);
    } else {
        mLoad = std::make_unique<Load>();
        mLoad->sceneName = sceneName;
        mLoad->onDone.push_back(std::move(onDone));
        SayThatItIsUnderWay(*mLoad);
        RunLoad(*mLoad, disposeLastScene);
    }
    return true;
}

Task<> AdditiveSceneManager::RunLoad(Load& load, bool disposeLastScene) {
    AdditiveSceneManager& manager = Instance();
    const std::string name = load.sceneName;
    co_await CoverScene();
    co_await Seconds(kCoverSeconds);
    manager.LeaveCurrentScene(disposeLastScene);
    // Wait, because a scene of the same name that is still unloading would be mistaken for the new one.
    while (!manager.GetSceneLoader(name) && Scenes::Instance().Find(name)) co_await NextFrame();

    // A scene that was left without disposal still has its loader, and Load then only activates
    // it.
    auto& slot = manager.mSceneLoaders[name];
    if (!slot) slot = std::make_unique<AdditiveSceneLoadTask>();
    const Ref<AdditiveSceneLoadTask> task = manager.mCurrentSceneLoadTask = slot.get();
    task->Load(name, true);
    while (task && task->IsLoading()) co_await NextFrame();

    const bool hasScene = task && task->IsDone();
    const Ref<LevelLightmapData> lights = hasScene ? LightsOf(name) : nullptr;
    if (lights) lights->Owner().SetActive(true);  // a hidden scene's lights are inactive
    while (lights && lights->IsSwitching()) co_await NextFrame();
    // A missing light scene is only logged; the load still counts as a success.
    if (hasScene && Scenes::Instance().Active().Name() != name + "_light")
        LogError("The scene {}_light has not come", name);
    manager.EndLoad(hasScene);
}

void AdditiveSceneManager::EndLoad(bool hasScene) {
    const std::vector<OnDone> waiting = std::move(mLoad->onDone);
    const std::string name = mLoad->sceneName;
    // RunLoad calls this itself, so its Load must not be destroyed at once. Moving mLoad away also
    // lets callbacks start a new load.
    DestroyLater(std::move(mLoad));
    // Removes a scene that failed or was cancelled. If the load was cancelled before the switch,
    // the current task still has the old name and stays.
    if (!hasScene && mCurrentSceneLoadTask && mCurrentSceneLoadTask->SceneName() == name) LeaveCurrentScene(true);
    UncoverScene();
    // Callbacks get a task even without a scene; this empty one has IsDone() false.
    AdditiveSceneLoadTask none;
    const Ref<AdditiveSceneLoadTask> task = hasScene ? mCurrentSceneLoadTask : nullptr;
    for (const OnDone& onDone : waiting) onDone(task ? *task : none);
}

void AdditiveSceneManager::UnloadCurrentScene(bool dispose, bool showLoadingWindow) {
    if (mLoad) EndLoad(false);  // cancel the load, because nobody would unload its scene later
    const Scene* home = HomeScene();
    // Covers the screen only if the home scene is going to replace another active scene.
    if (!showLoadingWindow || !home || home == &Scenes::Instance().Active()) LeaveCurrentScene(dispose);
    else RunUnload(*this, dispose);
}

Task<> AdditiveSceneManager::RunUnload(AdditiveSceneManager& manager, bool dispose) {
    co_await CoverScene();
    // A load may have started during the wait. It then leaves the old scene itself and still needs
    // the cover.
    if (!manager.mLoad) manager.LeaveCurrentScene(dispose);
    co_await EndOfFrame();  // removing the old scene takes long; the delay starts afterwards
    co_await Seconds(kCoverSeconds);
    if (!manager.mLoad) UncoverScene();
}

// If the scene is kept, only its lights are switched off; RunLoad switches them on again.
void AdditiveSceneManager::LeaveCurrentScene(bool dispose) {
    if (const Ref<AdditiveSceneLoadTask> task = std::exchange(mCurrentSceneLoadTask, nullptr)) {
        const std::string name = task->SceneName();
        if (dispose) DisposeSceneByName(name);
        else if (LevelLightmapData* lights = LightsOf(name)) lights->Owner().SetActive(false);
    }
    Scene* home = HomeScene();
    if (!home || home == &Scenes::Instance().Active()) return;
    LogInfo("Port scene active: {}", Clock::Instance().real.Now());
    Scenes::Instance().SetActive(*home);
}

// Prefers the lightmap scene of the main scene, and gives null if neither is loaded.
Scene* AdditiveSceneManager::HomeScene() const {
    if (mMainScene.empty()) return nullptr;
    Scene* lit = Scenes::Instance().Find(mMainLightmapScene);
    return lit ? lit : Scenes::Instance().Find(mMainScene);
}

void AdditiveSceneManager::ClearLoadedAdditiveScenes() {
    if (mLoad) EndLoad(false);
    // Keeps the loader of the main scene itself.
    std::erase_if(mSceneLoaders, [this](const auto& entry) {
        if (entry.first != mMainScene) entry.second->Dispose();
        return entry.first != mMainScene;
    });
}

void AdditiveSceneManager::DisposeSceneByName(const std::string& sceneName) {
    const auto entry = mSceneLoaders.extract(sceneName);
    if (!entry) return;
    entry.mapped()->Dispose();
    // A callback from EndLoad may still be using the task.
    DestroyLater(std::move(entry.mapped()));
}

AdditiveSceneLoadTask* AdditiveSceneManager::GetSceneLoader(const std::string& sceneName) const {
    const auto found = mSceneLoaders.find(sceneName);
    return found == mSceneLoaders.end() ? nullptr : found->second.get();
}

bool AdditiveSceneManager::IsMainLightmapSceneActive() const {
    return Scenes::Instance().Active().Name() == mMainLightmapScene;
}
