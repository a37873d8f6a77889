// Selects the camera clips of a battle, attaches them to ships or fleets, and plays one at a time.
#pragma once

#include <array>

#include "battle/camera/camera_clip.h"
#include "battle/camera/camera_clip_lists.h"
#include "config/weapon_kinds.h"

class BattleSceneStage;
class BattleSkillData;
class ShipObject;

class BattlePlayableController : public Tracked {
public:
    using Clip = BattleCameraClipController;
    using Done = Callback<void()>;

    explicit BattlePlayableController(BattleSceneStage& stage) : mStage(stage) {}
    void Initialize();
    void Reset();
    void Dispose();

    void LoadCommonAttackCameraClip(const CommonAttackCameraClipList& list);  // only the first call loads the clips
    void LoadCriticalAttackCameraClip(const CriticalCameraClipList& list);    // replaces the previous clips

    // --- These end at once if a clip is already playing, if there is none, or if its anchor is missing.
    void PlayEntryCameraClip(Clip* clip, bool isPlayerSide, Done endCallback);
    void PlaySpecialCameraLookAt(Clip* clip, const ShipObject& hostShip, const ShipObject& targetShip, bool autoFinish,
                                 Done endCallback);

    // --- If an attack's clip is already playing, these add the target to it.
    void PlayRandomCriticalCameraClip(AttackWeaponType weaponType, const ShipObject& hostShip,
                                      const ShipObject& targetShip, bool isSingleTarget);
    void PlayNormalAttackCameraClip(AttackWeaponType weaponType, const ShipObject& hostShip,
                                    const ShipObject& targetShip);
    void TryAddTargetToExistingCameraClip(const ShipObject& targetShip);
    void EndCurrentAttackCameraClip();

    // Replaces any other clip. If customLookAtTargetType is negative, the camera looks at the target that the clip
    // defines.
    void PlaySkillCloseupCameraClip(const std::string& path, ShipObject& hostShip,
                                    const AttackEffectConfigBase* attackEffectConfig, int customLookAtTargetType,
                                    Done endCallback);
    void LoadCameraClip(const std::string& path, Callback<void(Clip*)> onLoaded);
    void UnloadCameraClip(Clip* clip);

    Clip* PlayingClip() const { return mPlayingClip; }  // null if no clip is playing
    void OnStartCameraClip(Clip& clip, Done finishCallback);
    void OnFinishCameraClip();
    void SetCameraBlend(const Clip& clip);

    // --- Anchors; null if missing
    struct Cast {
        SceneObject* host = nullptr;
        bool isHostOnPlayerSide = true;
        SceneObject* target = nullptr;
        bool isTargetOnPlayerSide = false;
    };
    SceneObject* GetGroupTrans(bool isPlayerSide) const;
    SceneObject* GetParentTrans(const Clip& clip, const Cast& cast) const { return Anchor(clip.ParentTarget, cast); }
    SceneObject* GetLookAtTrans(const Clip& clip, const Cast& cast) const;
    static SceneObject* GetCustomLookAtTargetTrans(int targetTransType, const ShipObject& targetShip);

    bool RotateSceneLight(float yAngle, bool isPlayerSide);  // returns false if the angle is 0
    void ResetSceneLightRotation();

private:
    using Clips = std::vector<Ref<Clip>>;
    using CameraClipListForWeapon = std::array<Clips, 3>;  // by weapon: guns and others, torpedoes, air strikes

    void LoadClips(const CommonAttackCameraClipList& assets, CameraClipListForWeapon& lists);
    static Clip* PickClip(CameraClipListForWeapon& lists, AttackWeaponType weaponType);
    bool StartAttackClip(CameraClipListForWeapon& lists, AttackWeaponType weaponType, const ShipObject& hostShip,
                         const ShipObject& targetShip, bool autoFinish);
    bool Play(Clip* clip, const Cast& cast, bool autoFinish, Done endCallback);
    void PlayCloseup(Clip& clip, ShipObject& hostShip, const AttackEffectConfigBase* attackEffectConfig,
                     int customLookAtTargetType, Done endCallback);
    SceneObject* Anchor(CameraTargetType type, const Cast& cast) const;

    BattleSceneStage& mStage;
    CameraClipListForWeapon mCommonClips;
    CameraClipListForWeapon mCriticalClips[2][2];  // indexes: [player attacks][single target]
    const CriticalCameraClipList* mCriticalList = nullptr;
    std::unique_ptr<Tracked> mCriticalLoads;
    bool mHasCommonClips = false;

    Ref<Clip> mPlayingClip, mCurrentCommonAttackCameraClip;
    Done mFinishedCallback;

    struct CritBlend {
        std::shared_ptr<CameraBlendTable> table;
        size_t index;
        CameraBlend asWritten;
    };
    std::optional<CritBlend> mCritBlend;
};

class SkillCloseupController {
public:
    explicit SkillCloseupController(BattlePlayableController& playables) : mPlayables(playables) {}
    void TriggerSkillCloseup(BattleSkillData& skill, Callback<void()> onCloseupEndedCallback) const;

private:
    BattlePlayableController& mPlayables;
};
