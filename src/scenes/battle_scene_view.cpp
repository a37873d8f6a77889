/*
 * Ties the life of a battle to a scene view. BeginInit() creates the battle manager with a new
 * stage, then opens the battle window, and the manager finishes its set-up only once that window
 * exists. Update() drives the manager and then the window, and BeginExit() takes both away again.
 * Replay and revival continue with the existing manager, so they need a battle in progress.
 */
#include "scenes/battle_scene_view.h"

#include "base/gathered.h"
#include "battle/rules/battle_manager.h"
#include "battle/stage/battle_scene_stage.h"
#include "scenes/scene_view_define.h"
#include "services/battle/battle_info_manager.h"
#include "services/service_manager.h"
#include "services/tournaments/tournament_service.h"
#include "ui/battle/battle_window.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/fleet_siege_window.h"
#include "ui/siege/tower_window.h"

BattleSceneView* BattleSceneView::Running() {
    // The current stage decides whether a battle is running, so the view isn't even looked up
    // without one.
    return BattleSceneStage::Current() ? SceneViewManager::Instance().GetSceneView<BattleSceneView>() : nullptr;
}

UIBattleWindow* BattleSceneView::UIBattleWindow() const { return mUIBattleWindow; }

void BattleSceneView::BeginInit() {
    if (auto* map = UIWindowManager::Instance().GetWindow<UIFleetSiegeWindow>(); map && map->Visible())
        map->TransitionHide();
    // Must come before ShowWindow(), whose callback is bound to the new manager and uses it.
    BattleManager::Initialize(BattleInfoManager::Instance().LatestBattleInfo, std::make_shared<BattleSceneStage>());
    GlobalParticleEmitterManager::sInitialize();
    UIWindowManager& windows = UIWindowManager::Instance();
    windows.HideWindow<UIFleetSiegeDefenceTowerWindow>();
    if (UINavigationWindow* page = windows.GetCurrentNavigationWindow(UILayerOrder::DEFAULT)) page->SetVisible(false);
    const auto start = [this](::UIBattleWindow* window) {
        // Stored first, so that UIBattleWindow() already returns the window during
        // PostInitialize().
        mUIBattleWindow = window;
        BattleManager::sInstance->PostInitialize();
    };
    windows.ShowWindow<::UIBattleWindow>({}, Guard(BattleManager::sInstance, start));
}

void BattleSceneView::BeginExit() {
    SceneView::BeginExit();
    // Dropped before the manager is released, so that Update() no longer reaches the window of a
    // finished battle.
    mUIBattleWindow = nullptr;
    GlobalParticleEmitterManager::sDispose();
    BattleManager::Release();
}

void BattleSceneView::Update() {
    SceneView::Update();
    // Both checks are needed, since the window arrives later than the manager and BeginExit()
    // removes both.
    if (BattleManager::sInstance) BattleManager::sInstance->Update();
    if (mUIBattleWindow) mUIBattleWindow->Update();
}

void BattleSceneView::PveBattleLevelReplayStart() {
    if (mUIBattleWindow) mUIBattleWindow->SetVisible(true);
    BattleManager::sInstance->PveBattleLevelReplayStart(BattleInfoManager::Instance().LatestBattleInfo);
    UICommonScreenFadeWindow::FadeInImmediately();
    Service<TournamentService>().TryGetOpenedTourInfo();
}

void BattleSceneView::PveReviveAndContinue() {
    if (mUIBattleWindow) mUIBattleWindow->SetVisible(true);
    BattleManager::sInstance->PveReviveAndContinue();
    // The rig is optional; without one there is no end camera to hide.
    if (BattleCameraRigController* rig = BattleSceneStage::Current()->CameraController().CameraRigController)
        rig->HideBattleEndCamera();
}

GATHERED(SceneViewManager& manager) { manager.AddClass<BattleSceneView>({SceneViewDefine::Battle}); }
