// A camera clip: a timeline, a single camera or a sequence of cameras. Controls the view while enabled.
#pragma once

#include "battle/camera/skill_closeup.h"
#include "engine/motion/timeline_player.h"
#include "engine/rig/clip_cameras.h"
#include "engine/tween.h"

ENUM(CameraAnimationType, Entry, SkillCloseup, CameraLookAt)
ENUM(CameraClipConfigType, Timeline, VirtualCamera, VCameraBlendList)
// TargetShip and TargetGroup are the acting ship and its fleet.
ENUM(CameraTargetType, TargetShip, TargetGroup, BattleFieldCenter, SkillTargetShip, SkillTargetGroup)

class VCameraInfo {
public:
    explicit VCameraInfo(VirtualCamera& camera);

    VirtualCamera& VCamera() const { return *mVCamera; }
    void SetMirrorAxis(const Vector3& mirrorAxis);
    void InitDefaultAlongLookAtOffsetDistance();

    void InitOffsetForSkillCloseUp(bool isPlayerSide) const;
    // Places the camera behind the ship, in line with its target.
    void InitOffsetForCameraFollowAlongLookAt(bool isPlayerSide) const;
    void AutoFlipByMainCamera() const;

private:
    VirtualCamera* mVCamera;
    Vector3 mNormalFollowOffset, mNormalLookAtOffset, mMirrorFollowOffset, mMirrorLookAtOffset;
    float mDefaultAlongLookAtOffsetDistance = 0;
};

class BattleCameraClipController : public Component {
public:
    using TargetType = CameraTargetType;

    CameraAnimationType CamAnimType = CameraAnimationType::SkillCloseup;
    CameraClipConfigType CameraClipType = CameraClipConfigType::Timeline;
    TargetType ParentTarget = TargetType::TargetGroup, LookatTarget = TargetType::TargetGroup;
    bool LookatParentTarget = true, AutoFlipByMainCam = false, EnableFollowAlongLookAt = false;

    Ref<TimelinePlayer> Timeline;
    Ref<::VirtualCamera> VirtualCamera;
    float VCamDuration = 1.5f;
    Ref<BlendListCamera> VCameraBlendList;
    Ref<TargetGroup> VCameraTargetGroup;  // if set, all cameras look at this group

    bool OverrideVCameraBlend = false;  // uses VCamBlendDefinition for the blend to this clip
    CameraBlend VCamBlendDefinition;
    // Each one mixes a left, a middle and a right camera, depending on how far the targets are to the side.
    std::vector<Ref<MixingCamera>> MixingCameraList;
    float MaxXOffset = 100;

    float SceneLightRotation = 180;  // degrees by which a close-up turns the scene's light
    std::string EffectPrefabPath;
    std::shared_ptr<SkillCloseupConfigBase> SkillCloseupConfig;
    std::string AvatarAnim;  // animation of the enemy ships during this clip
    FIELDS(CamAnimType, CameraClipType, ParentTarget, LookatTarget, LookatParentTarget, AutoFlipByMainCam,
           EnableFollowAlongLookAt, Timeline, VirtualCamera, VCamDuration, VCameraBlendList, VCameraTargetGroup,
           OverrideVCameraBlend, VCamBlendDefinition, MixingCameraList, MaxXOffset, SceneLightRotation,
           EffectPrefabPath, SkillCloseupConfig, AvatarAnim)

    bool CanUseFollowAlongLookAt() const;
    float Duration() const;  // in seconds of game time

    // Without autoFinish, the clip runs until Finish().
    void InitCameraClip(bool isPlayerSide, SceneObject* parent, SceneObject* lookAt, bool autoFinish,
                        Callback<void()> onFinished);
    void PlayCameraClip();
    void PlayCameraClip(bool isPlayerSide, SceneObject* parent, SceneObject* lookAt, bool autoFinish,
                        Callback<void()> onFinished);
    void PlayCameraClipAndSkillCloseupAnim(bool isPlayerSide, SceneObject* parent, SceneObject* lookAt,
                                           Callback<void()> onFinished, ShipConfig& ship,
                                           const AttackEffectConfigBase* attackEffectConfig);
    void PlaySkillCloseupAnim(ShipConfig& ship, bool isPlayerSide, const AttackEffectConfigBase* attackEffectConfig);
    void Finish();
    void OnFinished();

    void AddTargetToTargetGroup(SceneObject* target, float radius = 8);  // ignored if the group is full

    void SetShadowDistanceForCameraClip();
    void RestoreShadowDistance();
    void OnDestroy() override { RestoreShadowDistance(); }

private:
    ::VirtualCamera* LeadingCamera() const;  // null if the clip is a timeline
    bool FollowsAlongLookAt() const { return CanUseFollowAlongLookAt() && EnableFollowAlongLookAt; }
    void CollectCameras();
    void PrepareOffsets(bool isPlayerSide, SceneObject* lookAt);
    void UpdateMixingCameras();
    void SetXOffset(float offset);

    Ref<Tween> mTween, mMixTween;
    Callback<void()> mOnFinishedCallback;
    std::vector<VCameraInfo> mVCameraInfoList;
    float mCurrentXOffset = 0, mCurrentShadowDistance = 0;
    bool mAutoFinished = false;
};
