// The visible stage of a battle: scene, fleets, cameras, marks and sounds. It requires the scene "Battle". fleet_way,
// cut_scenes, skill_shows, stage_weather and stage_opera contain further parts of this class.
#pragma once

#include <map>

#include "battle/camera/camera_controller.h"
#include "battle/camera/playable_controller.h"
#include "battle/presentation/hint_effects.h"
#include "battle/rules/battle_stage.h"
#include "battle/ships/ship_state_materials.h"
#include "battle/stage/common_effects.h"
#include "battle/stage/formation.h"
#include "battle/stage/opera_controller.h"
#include "battle/stage/round_points.h"

class BundledScene;
class WeatherEffectBase;

// Methods that take a Done may call it before they return, for example when nothing has to be
// loaded, or some frames later. Callers must therefore put what comes next into the callback and
// not after the call.
class BattleSceneStage : public BattleStage {
public:
    BattleSceneStage();
    static BattleSceneStage* Current();  // null without a battle

    // --- Its parts
    BattleLoader& Loader() { return mLoader; }
    BattleCameraController& CameraController() { return mCameraController; }
    BattlePlayableController& PlayableController() { return mPlayableController; }
    CommonEffectManager& CommonEffects() { return mCommonEffects; }

    // --- Objects that survive a change of the level's scene, until the battle ends
    SceneObject& SceneGoRoot();
    void AddCameraEffect(SceneObject& object);  // makes the object a child of SceneGoRoot()
    // Loads an inactive object and passes its component T to onLoaded, or null if there is none.
    template <class T>
    void LoadHidden(const std::string& path, Callback<void(T*)> onLoaded) {
        // Not guarded here, because LoadHiddenObject() puts its own guard around the callback.
        LoadHiddenObject(path, Unguarded([onLoaded](SceneObject* object) {
                             T* component = object ? object->GetComponent<T>() : nullptr;
                             // Nobody could use an object without the component, so it is
                             // destroyed at once. Its entry in mCameraEffects becomes null and is
                             // dropped later.
                             if (object && !component) object->Destroy();
                             onLoaded(component);
                         }));
    }

    // --- The fleets. These return null without a formation.
    GroupPositionController* PositionController(const ShipGroup& group) const;
    SceneObject* GroupTrans(const ShipGroup& group) const;
    SceneObject* FinalLookAtTrans(const ShipGroup& group) const;
    void PutShipOnPosition(const ShipObject& ship) const;

    // Null until LoadRoundPoint() has finished, and after it has failed.
    RoundPoints* RoundPointsData() const { return mRoundPoints; }
    BattleGroupsPosition& CurrentPositionInfo() const;  // if the level has no RoundPoints, all positions are 0
    // Assumes that the speed stays the same: at {0, 0, 10}, a time of 0.5 gives {0, 0, 5}.
    Vector3 GetPredictOffsetPosition(float time) const { return CurrentSpeed() * time; }

    // --- Loading
    Asset* LoadData(const std::string& path) override;
    // Needs the battle to exist already, because it reads the battle's mode. The constructor
    // doesn't need it.
    void Init() override;
    void Dispose() override;
    void LoadLevelScene(const BattleLevelRaw& level, Done done) override;
    // Does nothing if there is no level scene. LoadLevelScene() calls it itself before it loads
    // another one.
    void UnloadLevelScene();
    void LoadRoundPoint(const std::string& name, Done done) override;
    // Call it after LoadRoundPoint() has finished and the round is known: the lists come from the
    // round points, and the choice depends on the round's NPCs.
    void LoadCurrentAttackCameraClipList() override;
    void LoadFormation(ShipGroup& group, Done done) override;
    // 0 until the formation has loaded.
    int SlotCount(const ShipGroup& group) const override;
    std::unique_ptr<ShipView> CreateShipView(ShipObject& ship) override;
    // Call it after LoadFormation() has finished, or no ship is placed. For the player's fleet it
    // also loads the entry clip, so `done` comes later than for the enemy.
    void LayOut(ShipGroup& group, Done done) override;
    void SetGroupVisible(ShipGroup& group, bool isVisible) override;
    // Must be called before the group is destroyed, as the formations are found by the group's
    // address.
    void ReleaseFormation(ShipGroup& group) override;
    void SetPaused(bool isPaused) override;

    // --- The screen
    void CoverScreen(Done done) override;
    void CoverBattle(Done done) override;
    void UncoverScreen() override;
    void UnloadLoadingTips() override;
    void HideLoadingWindowForTutorial() override;
    void EndStepOfTutorialBattle() override;
    void ToggleOriginalScene(bool isOn) override;
    void ResetForReplay() override;
    void LeaveBrokenBattle(const std::string& error) override;
    void ExitBattleAndLogOut() override;

    // --- Movement of the fleets
    void UseNormalPositions() override;
    void UseLastRoundPositions(bool immediately) override;
    // A level without RoundPoints also counts as moving in the last round.
    bool IsLastRoundMove() const override { return !mRoundPoints || mRoundPoints->IsLastRoundMove; }
    void PlaceFleetsForEntry(bool cameraStartsFurtherBack) override;
    void PlayEntryCameraMove(Done done) override;
    void EndEntry() override;
    void MoveFleets(float time) override;
    bool FleetsStopAt(float time) const override;
    void BeginWaveMove() override;
    void MoveBetweenWaves(float time) override;
    void PlaceNextWave() override;
    void ChangeToBossScene(const std::string& scene, Done done) override;
    void CatchUp() override;
    Vector3 CurrentSpeed() const override;
    float CurrentForwardSpeed() const override;

    // --- Cut-scenes and cameras
    void PlayEntryTimeline(Done done) override;
    void PlayEnemyAppearance(const std::string& cutScene, Done done) override;
    void PlayEnemyCutScene(const std::string& name, Done done) override;
    void InitBattleCamera() override;
    void ShowBattleEndCamera(const ShipGroup& winner) override;
    void ShowBattleEndPvpCamera(const ShipGroup& winner) override;
    bool AcceptUserControlCamera() const override { return mCameraController.AcceptUserControlCamera(); }
    void SetAcceptUserControlCamera(bool isAccepted) override;
    void SetCameraBlend(int speedStep) override;
    void TriggerSkillCloseup(ShipObject& host, BattleSkillData& skill, Done done) override;
    void PlayRandomCriticalCloseup(AttackWeaponType weapon, ShipObject& host, ShipObject& target, bool isSingleTarget,
                                   float timeToHit) override;
    void TryAddTargetToExistingCloseup(ShipObject& target) override;
    void TriggerCriticalHitImpulse(float force) override;
    void EndCurrentAttackCameraClip() override { mPlayableController.EndCurrentAttackCameraClip(); }

    // --- Effects and marks
    void PlaySound(const std::string& name) override;
    void PlaySpecialBattleBgm(const std::string& name) override;
    void PreloadAttackEffect(const AttackEffectConfigBase& config) override;
    void PreloadSkillEffect(const SkillEffectConfigBase& config) override;
    void PlaySkillEffect(const SkillEffectConfigBase& config, ShipObject* host, const Ships& targets) override;
    void ShowWeather(const weather_info_raw* weather) override;
    void ShowSelfHint(ShipObject* ship) override;
    void ShowFocusHint(ShipObject* ship) override;

    // --- Dialogs and tutorial steps
    BattleOperaController& OperaController() { return mOperaController; }
    std::string RunningTutorialConfigPath() const override;
    bool IsCampaignLevelWithoutStar(int levelId) const override;
    void InitializeTutorialConfig(const std::string& path, Done done) override;
    void InitializeBattleOperaConfig(const std::string& path, Done done) override;
    BattleOperaActionConfig* FindBattleOperaActionConfig(BattleOperaActionTriggerType triggerType) override;
    void ExecuteOperaAction(BattleOperaActionConfig& action, Done done) override;
    bool IsInTutorial() const override { return mOperaController.IsInTutorial(); }

private:
    using Clip = BattleCameraClipController;

    // Can be null, so test it before use.
    BattleCameraRigController* Rig() const { return mCameraController.CameraRigController; }
    // The part of LoadHidden() that doesn't depend on T. It passes on the object, or null if the
    // load failed.
    void LoadHiddenObject(const std::string& path, Callback<void(SceneObject*)> onLoaded);
    void LoadScene(const std::string& name, Done done);
    void LoadHint(const char* name, Ref<HintEffectBase>& hint);
    std::vector<Vector3> PointsOfFleets() const;
    const GroupPositionController& Formation(bool isPlayerSide) const;
    void PlayAtNormalSpeed(Clip& cutScene, Done done);
    int DayTimeType() const;
    void ChooseLightOfNextScene();
    void UpdateEnvironment() const;
    void OnWeatherLoaded(const weather_info_raw& weather, SceneObject* object);

    // Declared first, so it is created before the parts below and destroyed after them. They can
    // use it during their whole life.
    BattleLoader mLoader;
    BattleCameraController mCameraController;
    BattlePlayableController mPlayableController{*this};
    // Takes a reference to mPlayableController, which must stay declared above it.
    SkillCloseupController mSkillCloseupController{mPlayableController};
    // Gets the stage while the stage is still being built, so its constructor must not use fields
    // that are declared further down.
    CommonEffectManager mCommonEffects{*this};
    BattleOperaController mOperaController{*this};
    ShipStateMaterialConfigManager mShipStateMaterialConfig;

    Ref<SceneObject> mSceneGoRoot;
    // Owns the objects listed here: Dispose() destroys them. An entry becomes null if its object
    // is destroyed earlier.
    std::vector<Ref<SceneObject>> mCameraEffects;
    // Also set while the scene is loading and after it failed, so ask LoadedScene() whether there
    // is a scene.
    std::shared_ptr<BundledScene> mLevelScene;
    // Null until Init()'s loads have finished. Showing a mark does nothing until then.
    Ref<HintEffectBase> mCurrentSelfSelectedHint, mCurrentFocusTargetHint;
    // The key is only an address and doesn't keep the group alive. An entry can still be without
    // positions, so read it through PositionController().
    std::map<const ShipGroup*, std::unique_ptr<GroupPositionController>> mFormations;
    Ref<Clip> mEntryTimeline;  // shows how the player's fleet enters the battle
    // The last value given to SetPaused(), by which repeated calls are recognised.
    bool mIsPaused = false;

    // Belongs to the level that was requested last, even if its scene was already loaded.
    int mLevelDayTime = 0;
    const weather_info_raw* mWeather = nullptr;
    std::map<const weather_info_raw*, Ref<WeatherEffectBase>> mWeatherEffects;  // null while loading

    Ref<RoundPoints> mRoundPoints;
    // The name that was requested last, even if the load failed. It says something about
    // mRoundPoints only when that is not null.
    std::string mRoundPointsName;
    // Mutable, so that a const method can return it as a non-const reference, which is the return
    // type of CurrentPositionInfo().
    mutable BattleGroupsPosition mNoLayout;
    bool mUsesLastPositions = false;
    bool mFleetsGlideIn = false;                 // true in the first wave, in which the fleets glide into position
    bool mUpdateEnemyShipGroupPosition = false;  // if true, the enemy fleet also sails between waves
    Vector3 mNextStartPoint{0};
};
