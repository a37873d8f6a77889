/*
 * Places the main camera as close to the fleets as the view allows and lets the player rotate,
 * tilt and zoom on top of that. FrameFleets has to store the points first, because
 * InitVirtualCameraProperties does nothing without them. It sets the field of view and the
 * direction, from which FindStand calculates the position that the arrival tween and FollowFleets
 * head for. Root moves, user input and framing write to different nested objects, so they add up
 * instead of overwriting each other.
 */
#include "battle/camera/camera_rig.h"

#include "base/gathered.h"
#include "battle/camera/fleet_framing.h"
#include "engine/frame.h"
#include "engine/motion/object_tweens.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"
#include "framework/quality/quality_setting_interface.h"
#include "services/settings/quality_setting_manager.h"

namespace {

// Leaves room for the ships' status bars above, and for skills and buttons below.
constexpr PictureFrame kRoomForFleets{{-0.94f, -0.5f}, {0.94f, 0.5f}};

}  // namespace

float FovForScreen(const Vector2& fovMinMax, float maxScreenRatio) {
    constexpr float least = DummyCameraTrans::MinScreenRatio;
    const float ratio = static_cast<float>(Screen::Instance().width) / static_cast<float>(Screen::Instance().height);
    // For a limit of 2.1, a 16:9 screen gives (1.778 - 1.333) / 0.767 = 0.58. With angles of 30
    // and 40, the result is 30 + 0.42 * 10 = 34.2 degrees.
    const float wide = std::clamp((ratio - least) / (maxScreenRatio - least), 0.0f, 1.0f);
    return fovMinMax.x + (1 - wide) * (fovMinMax.y - fovMinMax.x);
}

void ImpulseSourceController::TriggerCriticalHitImpulse(float force) const {
    if (CriticalHitImpulseSource) CriticalHitImpulseSource->Fire(force);
}

void ImpulseSourceController::TriggerCustomImpulse(const CustomImpulseConfigAsset& asset,
                                                   std::shared_ptr<NoiseSignal> impulseSignal, float force) const {
    if (!CustomImpulseSource) return;
    // Copies the definition into the source, so that setting the signal doesn't change the asset.
    CustomImpulseSource->definition = asset.ImpulseDefinition;
    CustomImpulseSource->definition.signal = std::move(impulseSignal);
    CustomImpulseSource->Fire(force);
}

void BattleCameraRigController::OnEnable() {
    QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario::Battle);
    UpdatePostProcess();
}

void BattleCameraRigController::OnDisable() {
    QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario::Lobby);
}

void BattleCameraRigController::UpdatePostProcess() {
    if (TargetCamera)
        TargetCamera->postProcessing = QualitySettingManager::Instance().ShouldUsePostProcess(QualityTypeEnum::Count);
}

void BattleCameraRigController::UpdateCameraBlenderWithIndex(int index) {
    if (Brain() && index >= 0 && index < std::ssize(CameraBlenderSettings))
        Brain()->customBlends = CameraBlenderSettings[index];
}

// --- Selecting the live camera

void BattleCameraRigController::InitBattleCamera() {
    // A tween from TransformToTarget that is still running would move Root away again after this
    // reset.
    Tweens::Instance().KillAllOf(Root);
    Root->SetLocalPosition(Vector3(0));
    Root->SetLocalRotation(kNoRotation);
    ShowOnlyMainCamera(true);
}

void BattleCameraRigController::ShowBattleEndCamera(SceneObject* followAndLookAt) {
    MainVirtualCamera->Owner().SetActive(false);
    BattleEndVirtualCamera->follow = BattleEndVirtualCamera->lookAt = followAndLookAt;
    BattleEndVirtualCamera->Owner().SetActive(true);
}

// Leaves the main camera active, unlike ShowBattleEndCamera, and sets no follow target.
void BattleCameraRigController::ShowBattleEndPvpCamera(SceneObject* followAndLookAt) {
    BattleEndVirtualCamera_pvp->lookAt = followAndLookAt;
    BattleEndVirtualCamera_pvp->Owner().SetActive(true);
}

void BattleCameraRigController::HideBattleEndCamera() { ShowOnlyMainCamera(true); }

void BattleCameraRigController::HideAllBattleCameras() { ShowOnlyMainCamera(false); }

void BattleCameraRigController::ShowOnlyMainCamera(bool isShown) {
    MainVirtualCamera->Owner().SetActive(isShown);
    for (VirtualCamera* camera : {BattleEndVirtualCamera, BattleEndVirtualCamera_pvp}) {
        camera->Owner().SetActive(false);
        camera->follow = camera->lookAt = nullptr;
    }
}

// --- Position of the main camera

void BattleCameraRigController::FrameFleets(const std::vector<Vector3>& points) {
    mFleetPoints.clear();
    for (const Vector3& point : points)
        mFleetPoints.push_back(glm::inverse(UserPositionOffset->LocalRotation()) * point);
}

// Returns the camera's position, and the point on the sea around which the player rotates it.
BattleCameraRigController::Stand BattleCameraRigController::FindStand() const {
    constexpr float kUsualAspect = 16 / 9.0f;
    const Screen& screen = Screen::Instance();
    const float aspect = static_cast<float>(screen.width) / static_cast<float>(screen.height);
    // Narrow screens look down more steeply, wide ones more flatly: 4:3 gives 1.33, limited to
    // 1.25, and 20:9 gives 0.8.
    const float steepness = std::clamp(kUsualAspect / aspect, 0.75f, 1.25f);
    const Vector3 sight = Normalized(mSight * Vector3(1, steepness, 1));
    const Vector3 camera =
        NearestViewOf(mFleetPoints, LookRotation(sight), MainVirtualCamera->fieldOfView, aspect, kRoomForFleets);
    // Extends the line of sight to height 0. From a height of 50 with a sight.y of -0.4, the
    // factor is -125, so the point is 125 units ahead. The sight must not be horizontal.
    return {camera, camera - sight * (camera.y / sight.y)};
}

void BattleCameraRigController::InitVirtualCameraProperties(const VirtualCamera* vcam, float fov, float backDistance) {
    if (!vcam || mFleetPoints.empty()) return;
    // Must be set before FindStand, which reads it.
    MainVirtualCamera->fieldOfView = fov;
    mSight = Normalized(-vcam->followOffset);
    // A camera that starts further back is left alone by FollowFleets until
    // VirtualCameraMoveToFinalLocation has brought it in.
    mIsComing = backDistance > 0;
    const Stand stand = FindStand();
    AnimRoot->SetLocalPosition(stand.camera - mSight * backDistance);
    MainVirtualCamera->lookAt->SetLocalPosition(stand.lookAt);
}

void BattleCameraRigController::VirtualCameraMoveToFinalLocation(float duration, Callback<void()> action) {
    if (mFleetPoints.empty()) return action();
    mIsComing = true;
    // The destination is fixed when the tween starts. Changes to the fleets or the window during
    // the flight are made up for by FollowFleets afterwards.
    TweenLocalPosition(*AnimRoot, FindStand().camera, duration).OnComplete(Guard(this, [this, action] {
        mIsComing = false;
        action();
    }));
}

void BattleCameraRigController::FollowFleets() {
    constexpr float kSeconds = 0.8f;
    if (mIsComing || mFleetPoints.empty()) return;
    const Stand stand = FindStand();
    // Makes the speed independent of the frame rate: 63% of the remaining distance is covered in
    // 0.8 seconds, which at 60 frames per second is about 2% per frame.
    const float share = 1 - std::exp(-Frame::Instance().deltaTime / kSeconds);
    SceneObject& lookAt = *MainVirtualCamera->lookAt;
    AnimRoot->SetLocalPosition(glm::mix(AnimRoot->LocalPosition(), stand.camera, share));
    lookAt.SetLocalPosition(glm::mix(lookAt.LocalPosition(), stand.lookAt, share));
}

void BattleCameraRigController::UpdateCameraRootPosition(const DummyCameraTrans& info) {
    Root->SetLocalPosition(info.CameraRootPosition);
}

void BattleCameraRigController::TransformToTarget(const Vector3& targetPos, float transTime) {
    TweenLocalPosition(*Root, targetPos, transTime);
}

// --- Input

void BattleCameraRigController::UpdateUserRotationAndPitch(const Vector2& deltaFingerMove) {
    const UserCameraControl& limits = UserCameraControlConfig;
    Vector3 angles = UserRotationOffset->LocalEulerAngles();
    // Maps the angles to -180 to 180 before they are limited. Otherwise, a rotation of -10 read as
    // 350 would jump to the maximum.
    for (int axis = 0; axis < 3; ++axis) angles[axis] = std::remainder(angles[axis], 360.0f);
    if (deltaFingerMove.x != 0)
        angles.y = std::clamp(angles.y + deltaFingerMove.x * limits.RotationSpeed, limits.RotationMinMax.x,
                              limits.RotationMinMax.y);
    if (deltaFingerMove.y != 0)
        angles.x =
            std::clamp(angles.x - deltaFingerMove.y * limits.PitchSpeed, limits.PitchMinMax.x, limits.PitchMinMax.y);
    UserRotationOffset->SetLocalEulerAngles(angles);
}

void BattleCameraRigController::UpdateUserZoom(float deltaFingerPinch) {
    const UserCameraControl& limits = UserCameraControlConfig;
    Vector3 position = UserRotationOffset->LocalPosition();
    position.z = std::clamp(position.z + limits.ZoomSpeed * deltaFingerPinch, limits.ZoomMinMax.x, limits.ZoomMinMax.y);
    UserRotationOffset->SetLocalPosition(position);
}

GATHERED(TextTypes& types) {
    types.AddComponent<BattleCameraRigController>("BattleCameraRigController");
    types.AddRecord<CustomImpulseConfigAsset>("CustomImpulseConfigAsset");
}
