/*
 * Builds, shows and clears away what the player sees of a battle, while the battle itself calls in
 * through the BattleStage interface. Loading goes through mLoader or BundledScene and ends in a
 * callback, which stores the result in a field and then calls `done` where there is one. Until
 * then, and after a failed load, the field is null, so the methods that use it test it first and
 * do nothing or return null. Loaded objects are also listed in mCameraEffects, from which
 * Dispose() destroys them. The level's scene is kept apart from them and can be replaced during a
 * battle.
 */
#include "battle/stage/battle_scene_stage.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/ships/battle_ship_view.h"
#include "battle/stage/battle_common_config.h"
#include "config/battle_npc_raw.h"
#include "engine/application.h"
#include "engine/audio/sound_group.h"
#include "framework/assets/asset_paths.h"
#include "scenes/battle_scene_view.h"
#include "scenes/environment/dynamic_resolution.h"
#include "scenes/environment/scene_env_controller.h"
#include "scenes/lobby_scene_view.h"
#include "scenes/scene_view_define.h"
#include "scenes/tutorial_scene_loads.h"
#include "services/audio/audio_manager.h"
#include "services/battle/multi_battle_service.h"
#include "services/service_manager.h"
#include "ui/battle/loading_tips_window.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/framework/tween_manager_interface.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/tutorial/tutorial_manager.h"

BattleSceneStage::BattleSceneStage() {
    // The callback copies the asset into the shared settings and uses nothing of this stage, so it
    // needs no guard.
    mLoader.ObjectLoader().LoadAsync<BattleCommonConfigAsset>(GlobalDefine::BATTLE_COMMON_CONFIG,
                                                              Unguarded([](BattleCommonConfigAsset* asset) {
                                                                  if (asset) asset->sInitialize(*asset);
                                                              }));
    mCameraController.Init();
}

BattleSceneStage* BattleSceneStage::Current() {
    // sInstance is tested first, because Stage() is asked only while there is a battle. The cast
    // gives null if the battle runs on another kind of stage.
    return BattleManager::sInstance ? dynamic_cast<BattleSceneStage*>(&Stage()) : nullptr;
}

void BattleSceneStage::Init() {
    mPlayableController.Initialize();
    LoadHint("CurrentSelfShipHint", mCurrentSelfSelectedHint);
    LoadHint("CurrentFocusTargetHint", mCurrentFocusTargetHint);
    AudioManager::Instance().BattleInitialize(mLoader.ObjectLoader(), Battle().Info().ModeType);
    mCommonEffects.InitializeBattleEffect();
    mShipStateMaterialConfig.Initialize(mLoader.ObjectLoader());
    // Listed in mCameraEffects, so that Dispose() destroys it together with the loaded objects.
    mCameraEffects.emplace_back(&SceneObject::Create("DynamicResolution"))->AddComponent<DynamicResolution>();
    DynamicResolution::SetTargetFramerate(FrameRate::Instance().target);
}

void BattleSceneStage::Dispose() {
    // Pausing acts on the tweens through static calls and not on this stage alone, so they must be
    // resumed here or they would stay paused after the battle.
    SetPaused(false);
    mOperaController.Reset();
    mPlayableController.Dispose();
    mCommonEffects.ReleaseBattleEffect();
    mShipStateMaterialConfig.Dispose();
    mLoader.Dispose();
    // The list is emptied before the loop, so nothing that runs during the destruction can change
    // the list being walked. Entries are null if their object was destroyed earlier.
    for (SceneObject* object : std::exchange(mCameraEffects, {}))
        if (object) object->Destroy();
    if (mSceneGoRoot) mSceneGoRoot->Destroy();
    UnloadLevelScene();
    AudioManager::Instance().BattleDispose();
}

// --- Objects of the battle that don't belong to the level's scene

SceneObject& BattleSceneStage::SceneGoRoot() {
    // Created on first use. KeepOnLoad() lets it and its children survive the change of the
    // level's scene.
    if (!mSceneGoRoot) {
        mSceneGoRoot = &SceneObject::Create("SceneGoRoot");
        mSceneGoRoot->KeepOnLoad();
    }
    return *mSceneGoRoot;
}

void BattleSceneStage::AddCameraEffect(SceneObject& object) {
    object.SetParent(&SceneGoRoot(), KeepPlace::World);
    // Drops the entries whose objects have been destroyed in the meantime, or the list would grow
    // with each load.
    std::erase_if(mCameraEffects, [](const SceneObject* each) { return !each; });
    mCameraEffects.emplace_back(&object);
}

void BattleSceneStage::LoadHiddenObject(const std::string& path, Callback<void(SceneObject*)> onLoaded) {
    // The object is listed before onLoaded runs, so it is destroyed with the stage even if the
    // caller doesn't keep it. After a failed load, onLoaded still runs and gets null.
    const auto keep = [this, onLoaded](SceneObject* object) {
        if (object) AddCameraEffect(*object);
        onLoaded(object);
    };
    mLoader.ObjectLoader().LoadGameObject(path, Guard(this, keep), true);
}

Asset* BattleSceneStage::LoadData(const std::string& path) {
    // A path that Versions doesn't contain gives null without an attempt to load it.
    return Versions::Instance().Contains(path) ? mLoader.ObjectLoader().Load<Asset>(path) : nullptr;
}

// --- The level

void BattleSceneStage::LoadLevelScene(const BattleLevelRaw& level, Done done) {
    // Stored before the early return below, since two levels can share a scene but differ in their
    // time of day.
    mLevelDayTime = level.day_time;
    const Scene* loaded = mLevelScene ? mLevelScene->LoadedScene() : nullptr;
    // LoadedScene() is null while a scene is loading or after it failed, so in these cases the
    // scene is loaded again even if the name is the same.
    if (loaded && loaded->Name() == level.battle_scene) return done();
    LoadScene(level.battle_scene, done);
}

// If the scene is missing, the battle continues without it.
void BattleSceneStage::LoadScene(const std::string& name, Done done) {
    UnloadLevelScene();
    ChooseLightOfNextScene();
    // The name is both folder and file: "bay" becomes "bay/bay" between the path prefix and the
    // extension. Additive mode keeps the scene "Battle" loaded, which this stage requires.
    mLevelScene = BundledScene::LoadAsync(
        fmt::format("{}{}/{}{}", GlobalDefine::BATTLE_SCENE_PATH, name, name, GlobalDefine::SCENE_EXT),
        LoadSceneMode::Additive);
    mLevelScene->WhenDone(Guard(this, [this, done] {
        if (Scene* scene = mLevelScene->LoadedScene()) Scenes::Instance().SetActive(*scene);
        else LogError("Battle scene: {}", mLevelScene->error);
        UpdateEnvironment();
        done();
    }));
}

void BattleSceneStage::UnloadLevelScene() {
    // The field is cleared first, so a second call returns at once.
    const auto scene = std::exchange(mLevelScene, nullptr);
    if (!scene) return;
    // LoadScene() made the level's scene the active one. The scene "Battle" takes over before the
    // unload, so that the active scene is not the one that goes away.
    if (Scene* battle = Scenes::Instance().Find(SceneViewDefine::Battle)) Scenes::Instance().SetActive(*battle);
    scene->Unload();
}

void BattleSceneStage::LoadRoundPoint(const std::string& name, Done done) {
    // The name alone is not enough: after a failed load it is already set while mRoundPoints is
    // null, and the same name must be tried again.
    if (mRoundPoints && name == mRoundPointsName) return done();
    mRoundPointsName = name;
    LoadHidden<RoundPoints>(GlobalDefine::ROUND_POINTS_PATH + name, Guard(this, [this, done](RoundPoints* points) {
                                mRoundPoints = points;
                                if (points && Rig())
                                    Rig()->InitUserCameraControlConfig(points->UserCameraControlConfig);
                                done();
                            }));
}

void BattleSceneStage::LoadCurrentAttackCameraClipList() {
    const AttackCameraClipConfigAsset* config = mRoundPoints ? mRoundPoints->AttackCameraClipConfigs.get() : nullptr;
    if (!config) return;
    const auto& lists = config->CriticalCameraClipListForShips.CriticalCameraClipLists;
    const PveSingleRoundInfo* round = Battle().CurrentRoundInfo();
    // In PvE, a list fits if it names the ship of an NPC of this round, or if it names no ships at
    // all. The first fit is taken, so a list without ships hides those after it. With the lists
    // {1}, {2} and {}, an NPC with ship 2 selects the second, and one with ship 5 the third.
    const auto fits = [&](const CriticalCameraClipList& list) {
        // Outside PvE only the last list fits. It is recognised by its address, so `fits` must get
        // the element itself and not a copy.
        if (!Battle().Info().IsPveMode()) return &list == &lists.back();
        const auto isListed = [&](const battle_npc_raw* npc) {
            return std::ranges::count(list.ShipIds, npc->ship) > 0;
        };
        return list.ShipIds.empty() || (round && std::ranges::any_of(round->NpcDataList, isListed));
    };
    const auto taken = std::ranges::find_if(lists, fits);
    // Without a fitting list the common clips are not loaded either.
    if (taken == lists.end()) return;
    mPlayableController.LoadCommonAttackCameraClip(config->CommonAttackCameraClipList);
    mPlayableController.LoadCriticalAttackCameraClip(*taken);
}

// --- The fleets

void BattleSceneStage::LoadFormation(ShipGroup& group, Done done) {
    // The entry exists before its prefab has loaded. A second call for the same group replaces the
    // earlier controller.
    auto& formation = mFormations[&group] = std::make_unique<GroupPositionController>(group.PositionType());
    formation->LoadPositionPrefab(mLoader.ObjectLoader(), done);
}

GroupPositionController* BattleSceneStage::PositionController(const ShipGroup& group) const {
    const auto found = mFormations.find(&group);
    // A formation counts only when its GroupPositions are there. The methods below rely on this
    // and don't test them again.
    return found != mFormations.end() && found->second->GroupPositions ? found->second.get() : nullptr;
}

SceneObject* BattleSceneStage::GroupTrans(const ShipGroup& group) const {
    const GroupPositionController* formation = PositionController(group);
    return formation ? &formation->GroupPositions->Trans() : nullptr;
}

SceneObject* BattleSceneStage::FinalLookAtTrans(const ShipGroup& group) const {
    const GroupPositionController* formation = PositionController(group);
    return formation ? formation->GroupPositions->FinalLookAt : nullptr;
}

int BattleSceneStage::SlotCount(const ShipGroup& group) const {
    const GroupPositionController* formation = PositionController(group);
    return formation ? static_cast<int>(formation->GroupPositions->Positions.size()) : 0;
}

std::unique_ptr<ShipView> BattleSceneStage::CreateShipView(ShipObject& ship) {
    return std::make_unique<BattleShipView>(ship, mShipStateMaterialConfig);
}

void BattleSceneStage::PutShipOnPosition(const ShipObject& ship) const {
    if (const GroupPositionController* formation = PositionController(ship.Group())) formation->PutShipOnPosition(ship);
}

void BattleSceneStage::LayOut(ShipGroup& group, Done done) {
    const GroupPositionController* formation = PositionController(group);
    // Without a formation the ships stay where they are, but `done` must still run, or the battle
    // would wait forever.
    if (!formation) return done();
    formation->PutAllShipsOnPosition(group.ShipObjectsOnBattleField());
    if (!group.IsPlayerSide()) return done();
    // The clip of the previous layout would otherwise stay loaded until the battle ends. Only the
    // player's fleet has such a clip, so the enemy's layout has already returned above.
    if (mEntryTimeline) mEntryTimeline->Owner().Destroy();
    LoadHidden<Clip>(formation->GroupPositions->GetEntryCutscenePath(), Guard(this, [this, done](Clip* clip) {
                         mEntryTimeline = clip;
                         done();
                     }));
}

void BattleSceneStage::SetGroupVisible(ShipGroup& group, bool isVisible) {
    if (SceneObject* root = GroupTrans(group)) root->SetActive(isVisible);
}

void BattleSceneStage::ReleaseFormation(ShipGroup& group) {
    // extract() takes the entry out of the map before Dispose() runs, and the controller is
    // deleted at the end of this statement. A group without an entry is ignored.
    if (const auto formation = mFormations.extract(&group)) formation.mapped()->Dispose();
}

// --- The screen

void BattleSceneStage::SetPaused(bool isPaused) {
    // Only a real change reaches the tweens, so repeated calls with the same value do nothing.
    if (std::exchange(mIsPaused, isPaused) == isPaused) return;
    if (isPaused) TweenManagerInterface::PauseAll();
    else TweenManagerInterface::ResumeAll();
}

void BattleSceneStage::CoverScreen(Done done) { UICommonScreenFadeWindow::FadeIn(std::move(done)); }

void BattleSceneStage::CoverBattle(Done done) {
    UICommonScreenFadeWindow::FadeIn(std::move(done), UICommonScreenFadeWindow::kBelowPopUps);
}

void BattleSceneStage::UncoverScreen() { UICommonScreenFadeWindow::FadeOut(); }

void BattleSceneStage::UnloadLoadingTips() {
    UIWindowManager& windows = UIWindowManager::Instance();
    if (windows.GetWindow<UILoadingTipsWindow>()) windows.UnloadWindow(windows.GetUrl<UILoadingTipsWindow>());
}

void BattleSceneStage::HideLoadingWindowForTutorial() {
    if (auto* load =
            dynamic_cast<BattleSceneLoad*>(&SceneLoadManager::Instance().GetSceneLoad(SceneViewDefine::Battle)))
        load->HideLoadingWindowForTutorial();
}

void BattleSceneStage::EndStepOfTutorialBattle() {
    TutorialManager::Instance().TryFinishTutorialCurrentStep(protocol::TutorialNewPlayerBattle);
}

void BattleSceneStage::ToggleOriginalScene(bool isOn) {
    // Both groups must exist. Ships that are not on the battlefield are left as they are.
    for (const ShipGroup* group : {Battle().CurrentEnemyGroup(), Battle().PlayerShipGroup()})
        for (const ShipObject* ship : group->ShipObjectsOnBattleField())
            if (SceneObject* model = ship->View().Trans()) model->SetActive(isOn);
    SceneEnvController* environment = SceneEnvController::Instance();
    // Tested only after the ships, so their models are switched even when there is no environment.
    if (!environment || !environment->EnvRoot) return;
    environment->EnvRoot->SetActive(isOn);
    environment->ToggleSkyAndWater(isOn);
}

void BattleSceneStage::ResetForReplay() {
    // Only running shows, camera control, marks and the environment are reset. The scene,
    // formations and loaded effects stay for the replay.
    mOperaController.Reset();
    mPlayableController.Reset();
    SetAcceptUserControlCamera(false);
    ShowSelfHint(nullptr);
    ShowFocusHint(nullptr);
    if (SceneEnvController* environment = SceneEnvController::Instance()) environment->Reset();
}

// Shows the error, then returns to the port, or logs out if there is no port.
void BattleSceneStage::LeaveBrokenBattle(const std::string& error) {
    const auto leave = [this] {
        UnloadLoadingTips();
        Service<MultiBattleService>().OnMultiBattleEnd();
        LobbySceneView* port = LobbySceneView::Current();
        if (!port || Battle().IsWaitingLogout()) return ExitBattleAndLogOut();
        // Waits one frame, so that the callback of the message box has returned before the battle
        // is left. The guard is on the port, since the port and not this stage does the work.
        Clock::Instance().frames.After(1, Guard(port, [port] { port->ExitBattle(true, true); }));
    };
    // The same callback is passed twice, so both ways of closing the box leave the battle.
    CommonMessageBoxData::ShowErrorMessageBox("Battle", 0, "LOC_SYSTEM_ERROR_MSG", error, "LOC_ERROR",
                                              CommonMessageBoxType::Confirm, Guard(this, leave), Guard(this, leave));
}

void BattleSceneStage::ExitBattleAndLogOut() {
    Clock::Instance().frames.After(1, Guard(this, [] { LobbySceneView::AbandonBattle(LobbySceneView::Logout); }));
}

// --- Effects and marks

void BattleSceneStage::PlaySound(const std::string& name) { Sounds::Instance().Play(name); }

void BattleSceneStage::PlaySpecialBattleBgm(const std::string& name) {
    AudioManager::Instance().PlaySpecialBattleBgm(name);
}

void BattleSceneStage::LoadHint(const char* name, Ref<HintEffectBase>& hint) {
    // The callback writes to `hint` after this method has returned, so `hint` must be a field of
    // this stage and not a local variable.
    LoadHidden<HintEffectBase>(std::string(GlobalDefine::BATTLE_3D_HUD_PREFAB_PATH) + name,
                               Guard(this, [&hint](HintEffectBase* loaded) { hint = loaded; }));
}

void BattleSceneStage::ShowSelfHint(ShipObject* ship) {
    // A call that comes before the mark has loaded is lost, and the mark stays hidden until the
    // next call.
    if (!mCurrentSelfSelectedHint) return;
    mCurrentSelfSelectedHint->SetTargetTrans(ship ? ship->View().Trans() : nullptr);
    // The pointer is used as a bool: null hides the mark.
    mCurrentSelfSelectedHint->Owner().SetActive(ship);
}

void BattleSceneStage::ShowFocusHint(ShipObject* ship) {
    HintEffectBase* hint = mCurrentFocusTargetHint;
    if (!hint) return;
    hint->SetTargetTrans(ship ? ship->View().Trans() : nullptr);
    hint->Owner().SetActive(ship);
    if (!ship) return;
    if (hint->AnimRoot) hint->AnimRoot->SetLocalPosition({0, 0.2f, 0});
    // Only enemies in PvE have a scale of their own. All other ships use 1, which also undoes the
    // scale left by an earlier target.
    const bool isNpc = Battle().Info().IsPveMode() && ship->Data().IsPveEnemy();
    const float scale = isNpc ? ship->Data().PveEnemyShipInfo()->NpcShipScale() : 1;
    // Only the width and length grow: a scale of 1.5 gives {1.5, 1, 1.5}.
    hint->Owner().SetLocalScale({scale, 1, scale});
}
