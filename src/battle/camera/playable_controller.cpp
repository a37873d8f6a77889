/*
 * Runs camera clips for fleet entries, attacks, critical hits and skill close-ups, and keeps track
 * of the one that is playing. Play and PlayCloseup look up the clip's anchors, then register the
 * clip with its end callback. When the clip ends, OnFinishCameraClip frees the slot and runs that
 * callback. Attack clips are loaded in advance into lists by weapon, while a close-up comes from
 * the pool when needed and goes back afterwards. An attack during a running clip doesn't start
 * another one, but a close-up ends a running attack clip first.
 */
#include "battle/camera/playable_controller.h"

#include "battle/battle.h"
#include "battle/ships/battle_ship_view.h"
#include "battle/stage/battle_scene_stage.h"
#include "config/skill_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "scenes/environment/scene_env_controller.h"

void BattlePlayableController::Initialize() {
    const BattleCameraRigController* rig = mStage.CameraController().CameraRigController;
    const CameraBrain* brain = rig ? rig->Brain() : nullptr;
    if (!brain || !brain->customBlends) return;
    const auto& entries = brain->customBlends->entries;
    // Remembers the first matching entry and its configured blend, because SetCameraBlend writes
    // into the table itself and Dispose has to put the value back. Without a match, the table is
    // never changed.
    for (size_t i = 0; i < entries.size() && !mCritBlend; ++i)
        if (entries[i].from == "MainVCam" && entries[i].to == "crit_vcam")
            mCritBlend = {brain->customBlends, i, entries[i].blend};
}

void BattlePlayableController::Reset() {
    // Dropped first, so that finishing the clip below can't run the callback in the middle of a
    // reset.
    mFinishedCallback = nullptr;
    EndCurrentAttackCameraClip();
    mPlayingClip = nullptr;
    ResetSceneLightRotation();
}

void BattlePlayableController::Dispose() {
    Reset();
    if (mCritBlend) mCritBlend->table->entries[mCritBlend->index].blend = mCritBlend->asWritten;
    mCommonClips = {};
}

void BattlePlayableController::SetCameraBlend(const Clip& clip) {
    if (mCritBlend)
        mCritBlend->table->entries[mCritBlend->index].blend =
            clip.OverrideVCameraBlend ? clip.VCamBlendDefinition : mCritBlend->asWritten;
}

// --- Loading

void BattlePlayableController::LoadClips(const CommonAttackCameraClipList& assets, CameraClipListForWeapon& lists) {
    // Common clips are wanted as long as this controller lives, critical ones until the next
    // critical list replaces mCriticalLoads.
    const Tracked* wanted = &lists == &mCommonClips ? this : mCriticalLoads.get();
    const auto load = [&](const std::vector<CameraClipAsset>& ofWeapon, Clips& clips) {
        for (const CameraClipAsset& asset : ofWeapon)
            mStage.LoadHidden<Clip>(GetPathWithoutExt(asset.PrefabPath),
                                    Unguarded([life = wanted->Life(), &clips](Clip* clip) {
                                        // The callback has to run even if the clip is no longer
                                        // wanted, since it must then destroy the loaded object.
                                        // The list is captured by reference and may be used only
                                        // while life holds.
                                        if (clip && *life) clips.emplace_back(clip);
                                        else if (clip) clip->Owner().Destroy();
                                    }));
    };
    load(assets.GunAttackCameraClips, lists[0]);
    load(assets.TorpedoAttackCameraClips, lists[1]);
    load(assets.AirStrikeAttackCameraClips, lists[2]);
}

void BattlePlayableController::LoadCommonAttackCameraClip(const CommonAttackCameraClipList& list) {
    // Only the first call loads anything; a different list passed later is ignored.
    if (!std::exchange(mHasCommonClips, true)) LoadClips(list, mCommonClips);
}

void BattlePlayableController::LoadCriticalAttackCameraClip(const CriticalCameraClipList& list) {
    // Compares addresses, so consecutive waves that share a list keep their loaded clips.
    if (std::exchange(mCriticalList, &list) == &list) return;
    // The running clip may be one of those destroyed below, so it has to end before that.
    EndCurrentAttackCameraClip();
    // Replacing this object marks loads still under way for the previous list as unwanted. It must
    // happen before LoadClips, which ties the new loads to it.
    mCriticalLoads = std::make_unique<Tracked>();
    for (const bool isPlayer : {true, false})
        for (const bool isSingle : {true, false}) {
            CameraClipListForWeapon& lists = mCriticalClips[isPlayer][isSingle];
            // Empties the list while destroying its clips, so the new ones don't join dead
            // references. Entries can already be null if a clip was destroyed along with its ship.
            for (const Clips& clips : std::exchange(lists, {}))
                for (Clip* clip : clips)
                    if (clip) clip->Owner().Destroy();
            const auto& side = isPlayer ? list.PlayerCriticalCameraClip : list.EnemyCriticalCameraClip;
            LoadClips(isSingle ? side.SingleAttackCriticalCameraClips : side.MultiAttackCriticalCameraClips, lists);
        }
}

// --- Anchors

SceneObject* BattlePlayableController::GetGroupTrans(bool isPlayerSide) const {
    const ShipGroup* group = isPlayerSide ? Battle().PlayerShipGroup() : Battle().CurrentEnemyGroup();
    return group ? mStage.GroupTrans(*group) : nullptr;
}

// Returns null if the anchor doesn't exist, for example the acting ship of an entry clip. Play and
// PlayCloseup then skip the clip.
SceneObject* BattlePlayableController::Anchor(CameraTargetType type, const Cast& cast) const {
    const BattleCameraRigController* rig = mStage.CameraController().CameraRigController;
    switch (type) {
        case CameraTargetType::TargetShip: return cast.host;
        case CameraTargetType::TargetGroup: return GetGroupTrans(cast.isHostOnPlayerSide);
        case CameraTargetType::BattleFieldCenter: return rig ? rig->Root : nullptr;
        case CameraTargetType::SkillTargetShip: return cast.target;
        case CameraTargetType::SkillTargetGroup: return GetGroupTrans(cast.isTargetOnPlayerSide);
    }
    return nullptr;
}

SceneObject* BattlePlayableController::GetLookAtTrans(const Clip& clip, const Cast& cast) const {
    return Anchor(clip.LookatParentTarget ? clip.ParentTarget : clip.LookatTarget, cast);
}

SceneObject* BattlePlayableController::GetCustomLookAtTargetTrans(int targetTransType, const ShipObject& targetShip) {
    const ShipConfig* model = ConfigOf(targetShip);
    SceneObject* point = model ? model->CameraLookAtPointList[targetTransType] : nullptr;
    return point ? point : targetShip.View().Trans();
}

// --- Playing

void BattlePlayableController::OnStartCameraClip(Clip& clip, Done finishCallback) {
    mFinishedCallback = std::move(finishCallback);
    mPlayingClip = &clip;
}

void BattlePlayableController::OnFinishCameraClip() {
    mPlayingClip = nullptr;
    // The clip and the callback are both cleared before the call, so the callback can start the
    // next clip.
    std::exchange(mFinishedCallback, nullptr)();
}

bool BattlePlayableController::Play(Clip* clip, const Cast& cast, bool autoFinish, Done endCallback) {
    // On false, nothing has been registered and endCallback hasn't run, so the caller has to run
    // it.
    if (!clip || mPlayingClip) return false;
    SceneObject *parent = GetParentTrans(*clip, cast), *lookAt = GetLookAtTrans(*clip, cast);
    if (!parent || !lookAt) return false;
    OnStartCameraClip(*clip, std::move(endCallback));
    // Entry clips have no acting ship and leave the blend as it is. For the others it is written
    // each time, so an override doesn't carry over to the next clip.
    if (cast.host) SetCameraBlend(*clip);
    clip->PlayCameraClip(cast.isHostOnPlayerSide, parent, lookAt, autoFinish,
                         Guard(this, &BattlePlayableController::OnFinishCameraClip));
    return true;
}

void BattlePlayableController::PlayEntryCameraClip(Clip* clip, bool isPlayerSide, Done endCallback) {
    // Passes a copy, because the callback is still needed here if the clip is refused. Whoever
    // waits for the clip then goes on at once.
    if (!Play(clip, {.isHostOnPlayerSide = isPlayerSide}, true, endCallback)) endCallback();
}

void BattlePlayableController::PlaySpecialCameraLookAt(Clip* clip, const ShipObject& hostShip,
                                                       const ShipObject& targetShip, bool autoFinish,
                                                       Done endCallback) {
    const Cast cast{hostShip.View().Trans(), hostShip.IsPlayerSide(), targetShip.View().Trans(),
                    targetShip.IsPlayerSide()};
    if (!Play(clip, cast, autoFinish, endCallback)) endCallback();
}

// --- Attacks

BattleCameraClipController* BattlePlayableController::PickClip(CameraClipListForWeapon& lists,
                                                               AttackWeaponType weaponType) {
    // The indices must match those in LoadClips. Weapons that are neither torpedoes nor air
    // strikes use the gun clips.
    Clips& clips = lists[IsTorpedoType(weaponType) ? 1 : IsAirStrikeType(weaponType) ? 2 : 0];
    std::erase_if(clips, [](const Clip* clip) { return !clip; });  // removes clips destroyed with their ship
    if (clips.size() <= 1) return clips.empty() ? nullptr : clips[0];
    return clips[Random::Instance().Range(0, static_cast<int>(clips.size()))];
}

bool BattlePlayableController::StartAttackClip(CameraClipListForWeapon& lists, AttackWeaponType weaponType,
                                               const ShipObject& hostShip, const ShipObject& targetShip,
                                               bool autoFinish) {
    // A running clip counts as success, so the callers go on to offer it their target instead of
    // starting a second clip.
    if (mPlayingClip) return true;
    Clip* clip = PickClip(lists, weaponType);
    if (!clip) return false;
    mCurrentCommonAttackCameraClip = clip;
    PlaySpecialCameraLookAt(clip, hostShip, targetShip, autoFinish, {});
    return true;
}

void BattlePlayableController::PlayRandomCriticalCameraClip(AttackWeaponType weaponType, const ShipObject& hostShip,
                                                            const ShipObject& targetShip, bool isSingleTarget) {
    // Critical clips end by themselves, as autoFinish is true.
    if (StartAttackClip(mCriticalClips[hostShip.IsPlayerSide()][isSingleTarget], weaponType, hostShip, targetShip,
                        true))
        TryAddTargetToExistingCameraClip(targetShip);
}

void BattlePlayableController::PlayNormalAttackCameraClip(AttackWeaponType weaponType, const ShipObject& hostShip,
                                                          const ShipObject& targetShip) {
    // Without autoFinish, this clip goes on until EndCurrentAttackCameraClip, so later attacks can
    // add their targets to it.
    if (StartAttackClip(mCommonClips, weaponType, hostShip, targetShip, false))
        TryAddTargetToExistingCameraClip(targetShip);
}

void BattlePlayableController::TryAddTargetToExistingCameraClip(const ShipObject& targetShip) {
    if (!mPlayingClip || !mCurrentCommonAttackCameraClip) return;
    const ShipView::Hull hull = targetShip.View().GetHull();
    // Half the ship's length serves as its radius: a bow and stern 24 units apart give 12.
    mCurrentCommonAttackCameraClip->AddTargetToTargetGroup(targetShip.View().Trans(),
                                                           glm::distance(hull.bow, hull.stern) / 2);
}

void BattlePlayableController::EndCurrentAttackCameraClip() {
    // The reference stays set when a clip ends by itself, so the comparison keeps Finish from
    // being called on a clip that is no longer playing.
    if (Clip* clip = std::exchange(mCurrentCommonAttackCameraClip, nullptr); clip && clip == mPlayingClip)
        clip->Finish();
}

// --- Close-ups

void SkillCloseupController::TriggerSkillCloseup(BattleSkillData& skill,
                                                 Callback<void()> onCloseupEndedCallback) const {
    const skill_info_raw& row = skill.Row();
    mPlayables.PlaySkillCloseupCameraClip(GlobalDefine::BATTLE_CLOSEUP_PREFAB_PATH + row.skill_closeup,
                                          *skill.HostShip(), skill.AttackEffectConfig(), row.skill_closeup_lookat,
                                          std::move(onCloseupEndedCallback));
}

void BattlePlayableController::LoadCameraClip(const std::string& path, Callback<void(Clip*)> onLoaded) {
    GamePoolManager* pool = mStage.Loader().PoolLoader();
    if (!pool) return onLoaded(nullptr);
    pool->SpawnAsync(path, SpawnPoolType::Default, Guard(this, [pool, onLoaded](SceneObject* object) {
                         Clip* clip = object ? object->GetComponent<Clip>() : nullptr;
                         // The caller receives null and couldn't unload the object, so one without
                         // a clip component goes back to the pool here.
                         if (!clip) pool->Despawn(object, SpawnPoolType::Default, false);
                         onLoaded(clip);
                     }));
}

void BattlePlayableController::UnloadCameraClip(Clip* clip) {
    if (GamePoolManager* pool = mStage.Loader().PoolLoader(); pool && clip)
        pool->Despawn(&clip->Owner(), SpawnPoolType::Default, false);
}

void BattlePlayableController::PlaySkillCloseupCameraClip(const std::string& path, ShipObject& hostShip,
                                                          const AttackEffectConfigBase* attackEffectConfig,
                                                          int customLookAtTargetType, Done endCallback) {
    if (path.empty()) return endCallback();
    // Loading takes time and the callback uses the ship by reference, so it is guarded by the
    // ship.
    LoadCameraClip(path, Guard(&hostShip, [=, this, &hostShip](Clip* clip) {
                       if (!clip) return endCallback();
                       // Start and end events come in pairs. A failed load sends neither, while
                       // PlayCloseup runs its callback, and with it the end event, even if it
                       // refuses to play.
                       Hub().OnBattleCloseupStart();
                       PlayCloseup(*clip, hostShip, attackEffectConfig, customLookAtTargetType,
                                   Guard(this, [this, endCallback, clip = Ref(clip)] {
                                       // The clip is held as a Ref, which becomes null if the clip
                                       // is destroyed during the close-up; UnloadCameraClip then
                                       // skips it.
                                       UnloadCameraClip(clip);
                                       Hub().OnBattleCloseupEnd();
                                       endCallback();
                                   }));
                   }));
}

void BattlePlayableController::PlayCloseup(Clip& clip, ShipObject& hostShip,
                                           const AttackEffectConfigBase* attackEffectConfig, int customLookAtTargetType,
                                           Done endCallback) {
    const bool isPlayerSide = hostShip.IsPlayerSide();
    // A close-up knows no target ship, so a clip anchored to SkillTargetShip is skipped unless a
    // custom point replaces its anchors. The target group is taken from the opposing side.
    const Cast cast{hostShip.View().Trans(), isPlayerSide, nullptr, !isPlayerSide};
    // A type of 0 or more selects a point on the ship that serves as both parent and look-at
    // target. A negative one keeps the clip's own anchors.
    SceneObject* point =
        customLookAtTargetType >= 0 ? GetCustomLookAtTargetTrans(customLookAtTargetType, hostShip) : nullptr;
    SceneObject* parent = point ? point : GetParentTrans(clip, cast);
    SceneObject* lookAt = point ? point : GetLookAtTrans(clip, cast);
    ShipConfig* model = ConfigOf(hostShip);
    // These checks come before any change, so a refused close-up leaves the attack's clip, the
    // battle time and the light as they were. The ship may have been sunk while the clip was
    // loading.
    if (!hostShip.IsAlive() || !model || !parent || !lookAt) return endCallback();

    EndCurrentAttackCameraClip();  // must come first, or the end of the attack's clip would end the close-up
    OnStartCameraClip(clip, std::move(endCallback));
    Battle().Timer().PauseBattleTimeByCutscene();
    RotateSceneLight(clip.SceneLightRotation, isPlayerSide);
    // Light and battle time are restored before OnFinishCameraClip, so the end callback finds the
    // battle running again and may start another clip.
    const auto end = Guard(this, [this] {
        ResetSceneLightRotation();
        Battle().Timer().ResumeBattleTimeByCutscene();
        OnFinishCameraClip();
    });
    clip.PlayCameraClipAndSkillCloseupAnim(isPlayerSide, parent, lookAt, end, *model, attackEffectConfig);
}

bool BattlePlayableController::RotateSceneLight(float yAngle, bool isPlayerSide) {
    // An angle of -90 becomes 270. For an enemy ship, 180 is added, and the resulting 450 is the
    // same direction as 90. Angles from 0 to 0.1 mean no rotation, for both sides.
    if (yAngle < 0) yAngle += 360;
    if (yAngle <= 0.1f) return false;
    if (SceneEnvController* environment = SceneEnvController::Instance())
        environment->RotateSceneLight(isPlayerSide ? yAngle : yAngle + 180);
    return true;
}

void BattlePlayableController::ResetSceneLightRotation() {
    if (SceneEnvController* environment = SceneEnvController::Instance()) environment->ResetSceneLightRotation();
}
