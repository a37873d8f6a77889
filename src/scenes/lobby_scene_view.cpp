#include "scenes/lobby_scene_view.h"

#include "scenes/buildings_manager.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/scene_load_manager.h"
#include "services/account/login_service.h"
#include "services/analytics/attribution.h"
#include "services/audio/audio_manager.h"
#include "services/service_manager.h"
#include "ui/common/common_message_box.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/lobby/lobby_window.h"

namespace {

// The top bar waits, hidden, for the screens that want it.
void ShowLobbyWindow(UIWindow* topBar) {
    topBar->SetVisible(false);
    UIWindowManager::Instance().NavToShowWindow<UILobbyWindow>({}, [](UILobbyWindow*) {
        UIWindowManager::Instance().HideWindow<UISceneLoadingWindow>();
        AdjustHelper::TrackLogin();
    });
}

}  // namespace

LobbyCameraController* LobbySceneView::MainCamera() const { return LobbyCameraController::Instance(); }

void LobbySceneView::BeginInit() {
    mAssetLoadKit.Dispose();
    BuildingsManager::Instance().Init();
    UIWindowManager& windows = UIWindowManager::Instance();
    windows.LoadWindow(windows.GetUrl<UILobbyTopBarWindow>(), ShowLobbyWindow);
    AudioManager::Instance().OnShowLobby();
    const auto* login = ServiceManager::Instance().GetService<LoginService>();
    if (login && login->Servers().ServerLoginInfo.IsDeletingAccount)
        CommonMessageBoxData().SetLocId("", "LOC_DELETING_ACCOUNT_TIPS").Show();
}

void LobbySceneView::BeginExit() {
    SceneView::BeginExit();
    AudioManager::Instance().OnLobbyExit();
    mAssetLoadKit.Dispose();
}
