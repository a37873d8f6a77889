/*
 * Ties a map window to its 3D scene: the scene's camera is active only while the window is visible
 * and no tutorial plays. Markers are built when the scene has loaded and placed again on the
 * lobby's late updates.
 */
#include "ui/modes/map_window.h"

#include "engine/ui/stage.h"
#include "scenes/additive_scene_load_task.h"
#include "scenes/battle_mode_map.h"
#include "scenes/lobby_scene_view.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/modes/battle_mode_window.h"
#include "ui/tutorial/tutorial_manager.h"

std::string UIMapWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UIBattleModeWindow>(); }

void UIMapWindow::OnShow() {
    UINavigationWindow::OnShow();
    // Without a current lobby view nothing is attached, and PlaceMarkers gets no calls from here.
    if (LobbySceneView* lobby = LobbySceneView::Current()) Listen(lobby->OnLateUpdate, &UIMapWindow::PlaceMarkers);
    SetCameraActive(!TutorialManager::Instance().IsPlayingTutorial());
}

void UIMapWindow::OnHide() {
    UINavigationWindow::OnHide();
    SetCameraActive(false);
}

void UIMapWindow::OnSceneLoaded(AdditiveSceneLoadTask* task) {
    if (!task || !task->IsDone()) return;
    // Loading can finish after the window was hidden, so visibility is checked again to keep the
    // camera off in that case.
    SetCameraActive(Visible() && !TutorialManager::Instance().IsPlayingTutorial());
    BuildMarkers();
}

void UIMapWindow::SetCameraActive(bool active) const {
    // There may be no controller for the scene, for example before it has loaded; OnSceneLoaded
    // sets the state again.
    if (auto* camera = BattleModeCameraController::GetCameraController(GetLoadSceneName()))
        camera->SetCameraActive(active);
}

void PlaceOverPoint(ui::Object& marker, const BattleModeScenePointConfig& point) {
    // Converts from screen pixels to the stage and then into the parent's space, where SetPosition
    // applies. The marker must therefore have a parent already.
    const Vector2 place = marker.Parent()->StageToLocal(ui::Stage::Instance().FromPixels(point.GetScreenPosition()));
    // Rounds to whole units, so 10.6 becomes 11.
    marker.SetPosition(std::nearbyint(place.x), std::nearbyint(place.y));
}
