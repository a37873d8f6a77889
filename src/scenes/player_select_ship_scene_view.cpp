/*
 * Opens the ship selection window and tells the audio manager when the selection begins and ends.
 * The base class's step runs first in both methods, and the class is registered under the scene's
 * name.
 */
#include "scenes/player_select_ship_scene_view.h"

#include "base/gathered.h"
#include "scenes/scene_view_define.h"
#include "services/audio/audio_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/select_ship/player_select_ship_window.h"

void PlayerSelectShipSceneView::BeginInit() {
    SceneView::BeginInit();
    AudioManager::Instance().OnShowSelectShip();
    UIWindowManager::Instance().NavToShowWindow<UIPlayerSelectShipWindow>();
}

void PlayerSelectShipSceneView::BeginExit() {
    SceneView::BeginExit();
    AudioManager::Instance().OnSelectShipComplete();
}

GATHERED(SceneViewManager& manager) {
    manager.AddClass<PlayerSelectShipSceneView>({SceneViewDefine::PlayerSelectShip});
}
