/*
 * Takes the panels away or brings them back by playing one transition forwards or in reverse, and
 * switches the top bar to match. Leaving full screen also resets the camera; a missing camera
 * controller or bar is skipped.
 */
#include "ui/hangar/ship_full_screen.h"

#include "engine/ui/transition.h"
#include "scenes/ships/lobby_ship_camera_controller.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_top_bar_window.h"

void PlayShipFullScreen(ui::Transition& panelsLeave, bool fullScreen) {
    if (fullScreen) {
        panelsLeave.Play();
    } else {
        panelsLeave.PlayReversed();
        if (auto* camera = LobbyShipCameraController::Instance()) camera->ResetCamera(0.5f);
    }
    if (auto* bar = UIWindowManager::Instance().GetWindow<UILobbyTopBarWindow>()) bar->TransitionVisible(!fullScreen);
}
