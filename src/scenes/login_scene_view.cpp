#include "scenes/login_scene_view.h"

#include "config/force_init_tables.h"
#include "config/localization_manager.h"
#include "ui/common/notices/top_finger_click_effect.h"
#include "ui/common/notices/wifi_warning_effect.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/login/download_version.h"
#include "ui/login/login_window.h"

void LoginSceneView::BeginInit() {
    LocalizationManager::Instance().InitCurrentLanguage();
    UIWindowManager::Instance().ShowWindow<UIDownloadVersion>();
}

void LoginSceneView::OnDownloadVersionCompleted() {
    ForceInitTables(false);
    ShowLoginWindow();
}

Task<> LoginSceneView::ShowLoginWindow() {
    co_await LocalizationManager::Instance().InitFont();
    UIWindowManager::Instance().HideWindow<UIDownloadVersion>();
    UIWindowManager::Instance().ShowWindow<UILoginWindow>({}, Unguarded([](UILoginWindow*) {
        UITopFingerClickEffect::Instance().Initialize();
        UIWifiWarningEffect::Instance().Initialize();
    }));
}
