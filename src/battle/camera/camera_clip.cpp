#include "battle/camera/camera_clip.h"

#include "base/gathered.h"
#include "battle/camera/camera_clip_lists.h"
#include "battle/rules/battle_manager.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"
#include "framework/assets/asset_paths.h"
#include "framework/quality/quality_setting_interface.h"

namespace {

constexpr float kClipShadowDistance = 35, kMixTime = 0.2f;

float ClipSpeed() { return BattleManager::sInstance ? BattleManager::sInstance->Timer().ExtraBattleSpeedRatio : 1; }

}  // namespace

VCameraInfo::VCameraInfo(VirtualCamera& camera)
    : mVCamera(&camera),
      mNormalFollowOffset(camera.followOffset),
      mNormalLookAtOffset(camera.lookAtOffset),
      mMirrorFollowOffset(camera.followOffset),
      mMirrorLookAtOffset(camera.lookAtOffset) {}

void VCameraInfo::SetMirrorAxis(const Vector3& mirrorAxis) {
    mMirrorFollowOffset = mNormalFollowOffset * mirrorAxis;
    mMirrorLookAtOffset = mNormalLookAtOffset * mirrorAxis;
}

void VCameraInfo::InitDefaultAlongLookAtOffsetDistance() {
    mDefaultAlongLookAtOffsetDistance = std::hypot(mNormalFollowOffset.x, mNormalFollowOffset.z);
}

void VCameraInfo::InitOffsetForSkillCloseUp(bool isPlayerSide) const {
    mVCamera->followOffset = isPlayerSide ? mNormalFollowOffset : mMirrorFollowOffset;
    mVCamera->lookAtOffset = isPlayerSide ? mNormalLookAtOffset : mMirrorLookAtOffset;
}

void VCameraInfo::InitOffsetForCameraFollowAlongLookAt(bool isPlayerSide) const {
    InitOffsetForSkillCloseUp(isPlayerSide);
    const SceneObject *follow = mVCamera->FollowTarget(), *lookAt = mVCamera->LookAtTarget();
    if (!follow || !lookAt) return;
    const Vector3 back = follow->DirectionToLocal(Normalized(follow->Position() - lookAt->Position()) *
                                                  mDefaultAlongLookAtOffsetDistance);
    mVCamera->followOffset = {back.x, mNormalFollowOffset.y, back.z};
}

void VCameraInfo::AutoFlipByMainCamera() const {
    const Camera* main = Camera::Main();
    if (!main) return;
    const bool looksLeft = std::remainder(main->Owner().EulerAngles().y, 360.0f) < 0;
    mVCamera->followOffset = mNormalFollowOffset * Vector3(looksLeft ? -1 : 1, 1, 1);
}

bool BattleCameraClipController::CanUseFollowAlongLookAt() const {
    return ParentTarget == TargetType::TargetShip &&
           (LookatTarget == TargetType::SkillTargetShip || LookatTarget == TargetType::SkillTargetGroup);
}

VirtualCamera* BattleCameraClipController::LeadingCamera() const {
    if (CameraClipType == CameraClipConfigType::VirtualCamera) return VirtualCamera;
    return CameraClipType == CameraClipConfigType::VCameraBlendList ? VCameraBlendList : nullptr;
}

float BattleCameraClipController::Duration() const {
    if (CameraClipType == CameraClipConfigType::Timeline)
        return Timeline ? static_cast<float>(Timeline->Duration()) / ClipSpeed() : 0;
    if (!LeadingCamera()) return 0;
    if (CameraClipType == CameraClipConfigType::VirtualCamera) return VCamDuration / ClipSpeed();
    float sum = 0;
    for (const BlendInstruction& step : VCameraBlendList->instructions) sum += step.hold + step.blend.Duration();
    return SkillCloseupConfig ? std::max(sum, SkillCloseupConfig->AnimDuration) : sum;
}

// --- Preparing

void BattleCameraClipController::CollectCameras() {
    if (!mVCameraInfoList.empty() || !LeadingCamera()) return;
    if (CameraClipType == CameraClipConfigType::VirtualCamera) mVCameraInfoList.emplace_back(*VirtualCamera);
    else
        for (auto* camera : Owner().GetComponentsInChildren<::VirtualCamera>(Inactive::Include))
            if (camera != LeadingCamera()) mVCameraInfoList.emplace_back(*camera);
    for (VCameraInfo& info : mVCameraInfoList) {
        if (SkillCloseupConfig) info.SetMirrorAxis(SkillCloseupConfig->EnemyMirrorAxis);
        if (FollowsAlongLookAt()) info.InitDefaultAlongLookAtOffsetDistance();
    }
}

void BattleCameraClipController::InitCameraClip(bool isPlayerSide, SceneObject* parent, SceneObject* lookAt,
                                                bool autoFinish, Callback<void()> onFinished) {
    mOnFinishedCallback = std::move(onFinished);
    mAutoFinished = autoFinish;
    if (mMixTween) mMixTween->Kill();
    mCurrentXOffset = 0;
    if (VCameraTargetGroup)
        for (GroupSlot& slot : VCameraTargetGroup->slots) slot.target = nullptr, slot.weight = 0;
    CollectCameras();

    if (parent) {
        Owner().SetParent(parent, KeepPlace::Local);
        Owner().SetLocalPosition(Vector3(0));
        Owner().SetLocalRotation(kNoRotation);
        if (LeadingCamera()) LeadingCamera()->follow = parent;
        for (const VCameraInfo& info : mVCameraInfoList) info.VCamera().follow = parent;
    }
    if (lookAt && VCameraTargetGroup)
        for (const VCameraInfo& info : mVCameraInfoList) info.VCamera().lookAt = &VCameraTargetGroup->Owner();
    else if (lookAt && LeadingCamera()) LeadingCamera()->lookAt = lookAt;
    PrepareOffsets(isPlayerSide, lookAt);
}

void BattleCameraClipController::PrepareOffsets(bool isPlayerSide, SceneObject* lookAt) {
    // The cameras look at this position until the target group has targets.
    if (lookAt && VCameraTargetGroup) VCameraTargetGroup->Owner().SetPosition(lookAt->Position());
    for (const VCameraInfo& info : mVCameraInfoList) {
        if (CamAnimType == CameraAnimationType::SkillCloseup) info.InitOffsetForSkillCloseUp(isPlayerSide);
        if (CamAnimType != CameraAnimationType::CameraLookAt) continue;
        if (FollowsAlongLookAt()) info.InitOffsetForCameraFollowAlongLookAt(isPlayerSide);
        else if (AutoFlipByMainCam) info.AutoFlipByMainCamera();
    }
}

// --- Playing

void BattleCameraClipController::PlayCameraClip() {
    Owner().SetActive(true);
    SetShadowDistanceForCameraClip();
    if (CameraClipType == CameraClipConfigType::Timeline && Timeline) {
        Timeline->SetTime(0);
        Timeline->Play();
        Timeline->speed = ClipSpeed();
    } else if (!LeadingCamera()) {
        return OnFinished();
    }
    if (mAutoFinished) mTween = &DelayedCall(Duration(), Guard(this, &BattleCameraClipController::OnFinished));
}

void BattleCameraClipController::PlayCameraClip(bool isPlayerSide, SceneObject* parent, SceneObject* lookAt,
                                                bool autoFinish, Callback<void()> onFinished) {
    InitCameraClip(isPlayerSide, parent, lookAt, autoFinish, std::move(onFinished));
    PlayCameraClip();
}

void BattleCameraClipController::PlayCameraClipAndSkillCloseupAnim(bool isPlayerSide, SceneObject* parent,
                                                                   SceneObject* lookAt, Callback<void()> onFinished,
                                                                   ShipConfig& ship,
                                                                   const AttackEffectConfigBase* attackEffectConfig) {
    PlayCameraClip(isPlayerSide, parent, lookAt, true, std::move(onFinished));
    PlaySkillCloseupAnim(ship, isPlayerSide, attackEffectConfig);
}

void BattleCameraClipController::PlaySkillCloseupAnim(ShipConfig& ship, bool isPlayerSide,
                                                      const AttackEffectConfigBase* attackEffectConfig) {
    if (SkillCloseupConfig)
        SkillCloseupConfig->StartCloseupAnim(ship, isPlayerSide, attackEffectConfig,
                                             GetPathWithoutExt(EffectPrefabPath), {});
}

void BattleCameraClipController::Finish() {
    if (mTween) mTween->Kill();
    OnFinished();
}

void BattleCameraClipController::OnFinished() {
    mTween = nullptr;
    Owner().SetActive(false);
    Owner().SetParent(nullptr, KeepPlace::Local);
    RestoreShadowDistance();
    std::exchange(mOnFinishedCallback, nullptr)();  // must come last, because it may start the next clip
}

void BattleCameraClipController::SetShadowDistanceForCameraClip() {
    if (mCurrentShadowDistance > 0.01f) return;
    const float distance = QualitySettingInterface::GetCurrentShadowDistance();
    mCurrentShadowDistance = distance > 0.01f ? distance : 0;
    if (distance > 0.01f) QualitySettingInterface::SetShadowDistance(kClipShadowDistance);
}

void BattleCameraClipController::RestoreShadowDistance() {
    if (mCurrentShadowDistance > 0.01f)
        QualitySettingInterface::SetShadowDistance(std::exchange(mCurrentShadowDistance, 0.0f));
}

// --- Multiple targets

void BattleCameraClipController::AddTargetToTargetGroup(SceneObject* target, float radius) {
    if (!VCameraTargetGroup || !target) return;
    for (GroupSlot& slot : VCameraTargetGroup->slots) {
        if (slot.target == target) return;
        if (slot.target) continue;
        slot.target = target;
        slot.weight = 1;
        slot.radius = radius;
        VCameraTargetGroup->Recompute();
        return UpdateMixingCameras();
    }
}

void BattleCameraClipController::UpdateMixingCameras() {
    if (!Owner().Parent() || MixingCameraList.empty()) return;
    const float offset = Owner().Position().x - VCameraTargetGroup->Owner().Position().x;
    if (mMixTween) mMixTween->Kill();
    if (mCurrentXOffset == 0) SetXOffset(offset);
    else
        mMixTween =
            &TweenValue(mCurrentXOffset, offset, kMixTime, Guard(this, &BattleCameraClipController::SetXOffset));
}

void BattleCameraClipController::SetXOffset(float offset) {
    mCurrentXOffset = offset;
    const float outer = std::abs(offset) / MaxXOffset;
    const float weights[] = {offset < 0 ? outer : 0, 1 - outer, offset > 0 ? outer : 0};
    for (MixingCamera* mix : MixingCameraList)
        for (size_t i = 0; mix && i < std::min(std::size(weights), mix->cameras.size()); ++i)
            mix->cameras[i].weight = weights[i];
}

GATHERED(TextTypes& types) {
    types.AddComponent<BattleCameraClipController>("BattleCameraClipController");
    types.AddRecord<AttackCameraClipConfigAsset>("AttackCameraClipConfigAsset");
}
