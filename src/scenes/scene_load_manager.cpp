/*
 * Takes the game from one main scene to another. SceneLoadManager picks the loader for a scene,
 * connects its callbacks and starts it. The loader shows its loading window, loads the scene with
 * retries, then runs the registered steps, while progress from both parts flows through
 * UpdateProgress. When the total is complete, a short pause follows, the window is hidden and the
 * scene's view is entered, after which the manager updates its scene names and raises its
 * completion event.
 */
#include "scenes/scene_load_manager.h"

#include <algorithm>

#include "framework/assets/asset_paths.h"
#include "scenes/scene_view_define.h"
#include "services/analytics/lobby_events.h"
#include "services/analytics/track_analysis_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/scene_view.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float kPause = 0.25f;  // real seconds; keeps the loading screen visible before and after the load

}  // namespace

Task<> PlayerTriesAgain(std::string error) {
    // The coroutine holds its own copy of the error, so the text outlives the failed load while
    // the message box is open.
    co_await WaitFor([&](auto retry) {
        CommonMessageBoxData::ShowErrorMessageBox("LoadScene", 0, "LOC_NETWORK_UNSTABLE", error, "LOC_ERROR",
                                                  CommonMessageBoxType::Confirm, retry, {}, "LOC_RETRY");
    });
}

// Loaders are kept and used again for later visits, so the state of the previous run is reset
// here.
void SceneLoadBase::Start() {
    mLoadingWindow = nullptr;
    mSceneLoaded = false;
    for (PostLoadHandler& handler : mPostLoadHandlers) handler.progress = 0;
    OnStartLoad();
    const std::string url = GetLoadingComponentUrl();
    // Without a loading window the load goes on at once; otherwise it waits for the window's
    // callback.
    if (url.empty()) OnLoadingViewLoaded(nullptr);
    else UIWindowManager::Instance().ShowWindow(url, {}, Guard(this, &SceneLoadBase::OnLoadingViewLoaded));
}

std::string SceneLoadBase::GetLoadingComponentUrl() const {
    return UIWindowManager::Instance().GetUrl<UISceneLoadingWindow>();
}

void SceneLoadBase::OnLoadingViewLoaded(UIWindow* window) {
    mLoadingWindow = window;
    // Set before LoadSceneLevel announces the change to the window manager, so that the loading
    // screen stays through it.
    if (window) window->MaskAsDontDestroyOnLoad = true;
    SetSceneProgress(0);
    LoadSceneLevel();
}

// The UI managers hear of the change and the Loading view is entered before the scene itself is
// loaded. Unused assets are released only after LoadScene succeeds. The registered steps start
// last, once OnPostSceneLoad has run.
Task<> SceneLoadBase::LoadSceneLevel() {
    co_await RealSeconds(kPause);
    UIWindowManager::Instance().OnStartLoadLevel(mSceneName);
    UIViewManager::Instance().OnStartLoadLevel(mSceneName);
    UIABPackage::Instance().OnStartLevelLoad(mSceneName);
    SceneViewManager::Instance().NavToSceneView(SceneViewDefine::Loading);
    OnPreSceneLoad();
    TrackAnalysisManager::Instance().TrackSceneLoadProgressStart(mSceneName);
    co_await LoadScene();
    TrackAnalysisManager::Instance().TrackSceneLoadProgressEnd(mSceneName);
    BundledAsset::UnloadUnused();  // assets that only the old scene needed
    SetSceneProgress(1);
    OnPostSceneLoad();
    for (PostLoadHandler& handler : mPostLoadHandlers)
        handler.step(Guard(this, [this, &handler](float progress) {
            handler.progress = progress;
            UpdateProgress();
        }));
}

// Retries until it succeeds, because the scene may have to be downloaded first.
Task<> SceneLoadBase::LoadScene() {
    while (true) {
        const auto load = BundledScene::LoadAsync(GlobalDefine::SCENE_BASE_PATH + mSceneName + GlobalDefine::SCENE_EXT);
        // Captures a plain pointer so that the callback, which belongs to the load, doesn't also
        // own it.
        load->updated.Add(this, [this, load = load.get()] { SetSceneProgress(load->progress); });
        co_await Done(load);
        if (load->IsOk()) co_return;
        co_await PlayerTriesAgain(load->error);
    }
}

void SceneLoadBase::SetSceneProgress(float progress) {
    mSceneProgress = progress;
    UpdateProgress();
}

// The scene's load is the first half of the progress bar, the steps after it are the second half.
void SceneLoadBase::UpdateProgress() {
    float done = mSceneProgress, all = 1;
    if (!mPostLoadHandlers.empty()) {
        all = 2.0f * mPostLoadHandlers.size();
        // Weights the scene as much as all steps together. With two steps, a loaded scene and step
        // progress of 0.5 and 0 give 2.5 of 4, or 0.625.
        done *= mPostLoadHandlers.size();
        for (const PostLoadHandler& handler : mPostLoadHandlers) done += handler.progress;
    }
    const float percent = std::clamp(done / all, 0.0f, 1.0f);
    if (auto* window = dynamic_cast<ISceneLoading*>(static_cast<UIWindow*>(mLoadingWindow)))
        window->OnUpdateProgress(percent);
    OnProgress(percent);
    // Further reports can arrive after completion; the exchange lets only the first complete one
    // schedule OnAllLoaded.
    if (done < all || std::exchange(mSceneLoaded, true)) return;
    Clock::Instance().real.After(kPause, Guard(this, [this] { OnAllLoaded(); }));
}

void SceneLoadBase::OnAllLoaded() {
    HideLoadingWindow();
    EnterSceneView();
}

void SceneLoadBase::HideLoadingWindow() {
    if (mLoadingWindow) mLoadingWindow->SetVisible(false);
    LetGoOfLoadingWindow();
}

void SceneLoadBase::LetGoOfLoadingWindow() {
    if (mLoadingWindow) mLoadingWindow->MaskAsDontDestroyOnLoad = false;
}

void SceneLoadBase::EnterSceneView() {
    SceneViewManager::Instance().NavToSceneView(mSceneName);
    // Comes after the navigation, so listeners of the completion event find the scene's view
    // already requested.
    OnLoadCompleted();
}

void SceneLoadManager::Init() {
    for (const auto& [scene, data] : ClassDataMap) {
        mSceneLoads[scene] = data.create(scene);
        LogInfo("[SceneLoadManager] register scene({}) loader", scene);
    }
    mCurrentScene = Scenes::Instance().Active().Name();
}

SceneLoadBase& SceneLoadManager::GetSceneLoad(const std::string& scene) {
    auto& loader = mSceneLoads[scene];
    if (!loader) {
        LogWarning("[SceneLoadManager] Cannot found {} scene's custom loader, will use default loader.", scene);
        // The default loader is stored in the map, so the warning appears only once for each
        // scene.
        loader = std::make_unique<SceneLoadBase>(scene);
    }
    return *loader;
}

void SceneLoadManager::LoadScene(const std::string& scene) {
    if (scene == mCurrentScene) return;
    mCurrentLoadingScene = scene;
    SceneLoadBase& loader = GetSceneLoad(scene);
    mLastTrackProgress = 0;
    // Connected on each load and before Start, which calls OnStartLoad right away.
    loader.OnStartLoad = Guard(this, &SceneLoadManager::OnSceneStartLoad);
    loader.OnProgress = Guard(this, &SceneLoadManager::OnSceneLoadingProgress);
    loader.OnLoadCompleted = Guard(this, &SceneLoadManager::OnCompleted);
    loader.Start();
}

void SceneLoadManager::OnSceneStartLoad() {
    HotfixThinkingAnalyticsHelper::TrackLog("Start load scene=" + mCurrentLoadingScene);
    onSceneStartLoad.Raise(mCurrentLoadingScene);
}

void SceneLoadManager::OnSceneLoadingProgress(float percent) {
    // Limits the log to steps of more than 0.2 and to completion, while the event is raised for
    // every report.
    if (percent >= 1 || percent - mLastTrackProgress > 0.2f) {
        mLastTrackProgress = percent;
        HotfixThinkingAnalyticsHelper::TrackLog(
            fmt::format("Scene={} loading progress={}", mCurrentLoadingScene, percent));
    }
    onSceneLoadingProgress.Raise(mCurrentLoadingScene, percent);
}

void SceneLoadManager::OnCompleted() {
    HotfixThinkingAnalyticsHelper::TrackLog(fmt::format("Scene={} load completed", mCurrentLoadingScene));
    // Shifts the names by one: going from Login to Port leaves Port as current, Login as last and
    // the loading name empty.
    mLastScene = std::exchange(mCurrentScene, std::exchange(mCurrentLoadingScene, ""));
    onSceneLoadCompleted.Raise(mCurrentScene);
}
