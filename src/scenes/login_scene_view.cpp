#include "scenes/login_scene_view.h"

#include "config/force_init_tables.h"
#include "config/localization_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/login/download_version.h"
#include "ui/login/login_window.h"

void LoginSceneView::BeginInit() { UIWindowManager::Instance().ShowWindow<UIDownloadVersion>(); }

void LoginSceneView::OnDownloadVersionCompleted(bool isNew) {
    ForceInitTables(isNew);
    if (isNew) {
        LocalizationManager::Instance().Clear();
        return BeginInit();
    }
    UIWindowManager::Instance().HideWindow<UIDownloadVersion>();
    UIWindowManager::Instance().ShowWindow<UILoginWindow>();
}
