#include "scenes/battle_scene_view.h"

#include "base/gathered.h"
#include "battle/rules/battle_manager.h"
#include "battle/stage/battle_scene_stage.h"
#include "scenes/scene_view_define.h"
#include "services/battle/battle_info_manager.h"
#include "ui/common/ui_common_screen_fade_window.h"

BattleSceneView* BattleSceneView::Running() {
    return BattleSceneStage::Current() ? SceneViewManager::Instance().GetSceneView<BattleSceneView>() : nullptr;
}

void BattleSceneView::BeginInit() {
    // TODO(UIFleetSiegeWindow): hide it, and UIFleetSiegeDefenceTowerWindow, with their transitions.
    BattleManager::Initialize(BattleInfoManager::Instance().LatestBattleInfo, std::make_shared<BattleSceneStage>());
    GlobalParticleEmitterManager::sInitialize();
    // TODO(UIBattleWindow): ShowWindow; the next line comes when it is shown. Keep it, update it after the battle, and
    // make it visible again for a replay and after a revival.
    BattleManager::sInstance->PostInitialize();
}

void BattleSceneView::BeginExit() {
    SceneView::BeginExit();
    GlobalParticleEmitterManager::sDispose();
    BattleManager::Release();
}

void BattleSceneView::Update() {
    SceneView::Update();
    if (BattleManager::sInstance) BattleManager::sInstance->Update();
}

void BattleSceneView::PveBattleLevelReplayStart() {
    BattleManager::sInstance->PveBattleLevelReplayStart(BattleInfoManager::Instance().LatestBattleInfo);
    UICommonScreenFadeWindow::FadeInImmediately();
    // TODO(TournamentService): TryGetOpenedTourInfo().
}

void BattleSceneView::PveReviveAndContinue() {
    BattleManager::sInstance->PveReviveAndContinue();
    if (BattleCameraRigController* rig = BattleSceneStage::Current()->CameraController().CameraRigController)
        rig->HideBattleEndCamera();
}

GATHERED(SceneViewManager& manager) { manager.AddClass<BattleSceneView>({SceneViewDefine::Battle}); }
