// The camera clips of a battle: which one is played for what, where it hangs, and that only one plays at a time.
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
    void Reset();  // forgets the clip in play, whose ship may be gone
    void Dispose();

    void LoadCommonAttackCameraClip(const CommonAttackCameraClipList& list);  // once
    void LoadCriticalAttackCameraClip(const CriticalCameraClipList& list);    // in place of the last

    // --- While a clip plays, or where there is none or no place for it, these end at once.
    void PlayEntryCameraClip(Clip* clip, bool isPlayerSide, Done endCallback);
    void PlaySpecialCameraLookAt(Clip* clip, const ShipObject& hostShip, const ShipObject& targetShip, bool autoFinish,
                                 Done endCallback);
    // Both run beside the attack, at most until the end of the turn; further targets join the first.
    void PlayRandomCriticalCameraClip(AttackWeaponType weaponType, const ShipObject& hostShip,
                                      const ShipObject& targetShip, bool isSingleTarget);
    void PlayNormalAttackCameraClip(AttackWeaponType weaponType, const ShipObject& hostShip,
                                    const ShipObject& targetShip);
    void TryAddTargetToExistingCameraClip(const ShipObject& targetShip);
    void EndCurrentAttackCameraClip();

    // It takes over from any other. A look-at type below 0 leaves the anchors to the clip.
    void PlaySkillCloseupCameraClip(const std::string& path, ShipObject& hostShip,
                                    const AttackEffectConfigBase* attackEffectConfig, int customLookAtTargetType,
                                    Done endCallback);
    void LoadCameraClip(const std::string& path, Callback<void(Clip*)> onLoaded);  // from the pool
    void UnloadCameraClip(Clip* clip);

    Clip* PlayingClip() const { return mPlayingClip; }  // or null
    void OnStartCameraClip(Clip& clip, Done finishCallback);
    void OnFinishCameraClip();
    void SetCameraBlend(const Clip& clip);

    // --- Anchors; null where there is none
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

    bool RotateSceneLight(float yAngle, bool isPlayerSide);  // false when the angle is none
    void ResetSceneLightRotation();

private:
    using Clips = std::vector<Ref<Clip>>;
    using CameraClipListForWeapon = std::array<Clips, 3>;  // guns and all else, torpedoes, air strikes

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
    CameraClipListForWeapon mCriticalClips[2][2];  // by whether the player attacks, and whether a single target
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

// Starts the close-up that a skill's row names.
class SkillCloseupController {
public:
    explicit SkillCloseupController(BattlePlayableController& playables) : mPlayables(playables) {}
    void TriggerSkillCloseup(BattleSkillData& skill, Callback<void()> onCloseupEndedCallback) const;

private:
    BattlePlayableController& mPlayables;
};
