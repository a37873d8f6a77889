/*
 * Leads from the start of the scene to the login window. BeginInit() resets the texts and opens
 * the version check, whose result comes back through OnDownloadVersionCompleted(). An update sends
 * control round to BeginInit() again; otherwise ShowLoginWindow() waits for audio and font, in
 * that order, before it replaces the version window.
 */
#include "scenes/login_scene_view.h"

#include "base/gathered.h"
#include "config/force_init_tables.h"
#include "config/localization_manager.h"
#include "engine/audio/music.h"
#include "engine/waits.h"
#include "framework/assets/asset_paths.h"
#include "scenes/scene_view_define.h"
#include "services/audio/audio_manager.h"
#include "ui/account/download_version.h"
#include "ui/account/login_window.h"
#include "ui/common/notices/top_finger_click_effect.h"
#include "ui/common/notices/wifi_warning_effect.h"
#include "ui/common/ui_assets_loading.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_window_manager.h"

// Runs again after an update of the game's data, because the texts may have changed.
void LoginSceneView::BeginInit() {
    LocalizationManager::Instance().Clear();
    LocalizationManager::Instance().InitCurrentLanguage();
    const auto hideLoading = [] {
        if (auto* loading = UIAssetsLoading::Instance()) loading->Hide();
    };
    UIWindowManager::Instance().ShowWindow<UIDownloadVersion>(Guard(this, hideLoading));
}

void LoginSceneView::OnDownloadVersionCompleted(bool isNew) {
    ForceInitTables(isNew);
    if (isNew) BeginInit();
    else ShowLoginWindow();
}

void LoginSceneView::BeginExit() {
    SceneView::BeginExit();
    AudioManager::Instance().OnLoginExit();
}

Task<> LoginSceneView::InitAudio() {
    // Counts the two loads below that are still pending. The callbacks share ownership, so one
    // that runs after this coroutine has ended still finds a valid counter.
    const auto waitingFor = std::make_shared<int>(2);
    const Unguarded report([waitingFor] { --*waitingFor; });
    // An existing MusicSetup counts as the first load being done, so the audio object isn't loaded
    // a second time.
    if (MusicSetup::Instance()) report();
    else
        ResourcesManager::Instance().GlobalLoadKit.LoadGameObject(GlobalDefine::AUDIO_MANAGER_PATH,
                                                                  Unguarded([report](SceneObject*) { report(); }));
    UIABPackage::Instance().AddPackage("SFX", Unguarded([report] {
                                           AudioManager::Instance().InitUISound();
                                           report();
                                       }));
    while (*waitingFor > 0) co_await EndOfFrame();
    // Reached after both reports, so the audio object and the "SFX" package are there before the
    // manager is initialized.
    AudioManager::Instance().Initialize();
}

Task<> LoginSceneView::ShowLoginWindow() {
    co_await InitAudio();
    co_await LocalizationManager::Instance().InitFont();
    // Hidden this late so that the version window covers the wait for audio and font.
    UIWindowManager::Instance().HideWindow<UIDownloadVersion>();
    AudioManager::Instance().OnShowLogin();
    const auto watchScreen = [] {
        UITopFingerClickEffect::Instance().Initialize();
        UIWifiWarningEffect::Instance().Initialize();
    };
    UIWindowManager::Instance().ShowWindow<UILoginWindow>(Guard(this, watchScreen));
}

GATHERED(SceneViewManager& manager) {
    manager.AddClass<SceneView>({SceneViewDefine::Loading});
    manager.AddClass<LoginSceneView>({.Tag = SceneViewDefine::Login, .IsDefault = true});
}
