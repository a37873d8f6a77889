/*
 * Turns touches into movement, rotation and zoom of the port's camera, and tweens it to buildings.
 * While the player is in control, UpdateCamera works out desired values from the fingers, Limit
 * brings them into range, and ApplyCamera raises the events and writes the values to the camera.
 * Focusing goes round this path: DoFocus tweens the camera directly, and mIsFocusing keeps
 * UpdateCamera out until a revert or move has finished.
 */
#include "scenes/lobby_camera_controller.h"

#include <algorithm>
#include <cmath>

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scenes.h"
#include "engine/tween.h"
#include "framework/quality/quality_setting_interface.h"
#include "framework/scene/math_utility.h"
#include "services/settings/quality_setting_manager.h"

namespace {

float Between(const Vector2& range, float share) { return Lerp(range.x, range.y, share); }

}  // namespace

void LobbyCameraController::InitOnAwake() {
    mCamera = Owner().GetComponent<Camera>();
    if (!mCamera) throw std::logic_error("the lobby's camera controller stands on an object without a camera");
    // Turns the shares in FadeRange into fields of view. With the defaults, 0.2 and 0.3 of the
    // range 15 to 70 give 26 and 31.5.
    mFadeFov = {Between(FovRange, std::clamp(FadeRange.x, 0.0f, 1.0f)),
                Between(FovRange, std::clamp(FadeRange.y, 0.0f, 1.0f))};
    mZoomUIScale = ZoomScaleAt(mCamera->fieldOfView);
    mCamera->postProcessing = QualitySettingManager::Instance().ShouldUsePostProcess(QualityTypeEnum::Count);
    QualitySettingInterface::AddOnQualityChangedListener(this, &LobbyCameraController::OnQualityChanged);
    // Limit takes yaw and roll from mInitial and starts from the desired values, so all of these
    // must be set before OnEnable first calls it.
    mInitial = Here();
    mDesiredPosition = mInitial.Pos;
    mDesiredFov = mInitial.Fov;
}

void LobbyCameraController::Start() {
    // The offset from the viewed ground point to the camera. Rotate turns this fixed offset by the
    // total angle, so rounding errors do not build up from frame to frame.
    mStartWorldToCameraDirection = WorldToCameraViewCenterDirection(Owner().Position());
    Scenes::Instance().OnActiveSceneChanged.Add(this, [this](Scene*, Scene& now) {
        if (now.Name().starts_with("Port")) SetCameraEnable(true);
    });
    SetCameraEnable(true);
}

// OnDisable clears mIsEnable, but OnEnable does not set it again. Activating the object by other
// means therefore leaves touches ignored until this is called with true.
void LobbyCameraController::SetCameraEnable(bool enable) {
    mIsEnable = enable;
    Owner().SetActive(enable);
    if (enable) QualitySettingInterface::SetShadowDistance(mCamera);
}

void LobbyCameraController::OnQualityChanged(QualityTypeEnum tier) {
    if (mIsEnable) QualitySettingInterface::SetShadowDistance(mCamera);
    mCamera->postProcessing = QualitySettingManager::Instance().ShouldUsePostProcess(tier);
}

void LobbyCameraController::OnEnable() {
    Fingers::Instance().OnFingerDown.Add(this, &LobbyCameraController::OnFingerDown);
    Fingers::Instance().OnFingerUp.Add(this, &LobbyCameraController::OnFingerUp);
    Limit(Frame::Instance().deltaTime);
    ApplyCamera();
}

void LobbyCameraController::OnDisable() {
    Fingers::Instance().OnFingerDown.Remove(this);
    Fingers::Instance().OnFingerUp.Remove(this);
    mIsEnable = false;
}

bool LobbyCameraController::IsValidFinger(const Finger& finger) const {
    return mIsEnable && !finger.startedOverUi && IsInView(*mCamera, finger.position);
}

void LobbyCameraController::OnFingerDown(const Finger& finger) {
    if (IsValidFinger(finger)) mDrag.Touch();
}

void LobbyCameraController::OnFingerUp(const Finger& finger) {
    // The drag hears of every release while the camera is enabled, but a finger that began over
    // the UI or is lifted outside the view passes a sensitivity of 0.
    mDrag.LetGo(*mCamera, finger, IsValidFinger(finger) ? SwipeSensitivity : 0);
}

Vector3 LobbyCameraController::CameraViewCenterToWorldPoint(const Vector3& cameraPosition) const {
    return GroundInView(cameraPosition, Owner().Forward());
}

void LobbyCameraController::Update() {
    if (!UseFixedUpdate) UpdateCamera(Frame::Instance().deltaTime);
}

void LobbyCameraController::FixedUpdate() {
    if (UseFixedUpdate) UpdateCamera(Frame::kFixedStep);
}

void LobbyCameraController::UpdateCamera(float seconds) {
    if (!mIsEnable || mIsFocusing) return;
    const std::vector<Finger>& fingers = mFilter.Passed();
    const Vector3 moved = mDrag.Move(*mCamera, fingers, SwipeDamping, MovementSpeed, seconds);
    if (fingers.empty()) return;
    // Starts from the object's actual position, not the last desired one, so a drag continues from
    // wherever MoveTo or a revert left the camera.
    mDesiredPosition = Owner().Position() - moved;
    if (EnableRotation) Rotate(fingers, seconds);
    mDesiredFov = FovAfterPinch(mCamera->fieldOfView, fingers, FovSpeed, seconds);
    Limit(seconds);
    ApplyCamera();
}

void LobbyCameraController::Rotate(const std::vector<Finger>& fingers, float seconds) {
    const float twist = Fingers::TwistDegrees(fingers);
    if (RotationSpeed == 0) return;
    if (twist == 0) {
        mDesiredRotDirection = {};
        return;
    }
    // The angle adds up over the frames and wraps at a full turn: 359.5 plus 1 becomes 0.5. A
    // range of 179 or less also limits it to both sides, so with 90, 89.5 plus 1 stays at 90.
    float angle = mTotalRotateAngle + twist * RotationSpeed * seconds;
    if (angle >= 360) angle -= 360;
    if (RotationAngleRange <= 179) angle = std::clamp<float>(angle, -RotationAngleRange, RotationAngleRange);
    const Vector3 direction = glm::angleAxis(glm::radians(angle), kUp) * mStartWorldToCameraDirection;
    if (direction == Vector3(0)) return;
    // The camera circles the ground point at the centre of the view: the point stays and only the
    // offset turns.
    const Vector3 candidate = CameraViewCenterToWorldPoint(mDesiredPosition) + direction;
    if (MovementCollider && !Utils::PointInOABB(candidate, *MovementCollider)) return;
    // Stored only once the candidate is accepted. Limit derives the yaw from this angle, so a
    // refused turn must not change it, or the camera would turn without moving along.
    mTotalRotateAngle = angle;
    mDesiredRotDirection = direction;
    mDesiredPosition = candidate;
}

void LobbyCameraController::Limit(float seconds) {
    const Vector3 center = CameraViewCenterToWorldPoint(mDesiredPosition);
    // Moving the camera by some vector moves the centre of its view equally, so the centre's
    // distance to the collider is the correction needed. Any height this adds is overwritten
    // below.
    if (MovementCollider && !Utils::PointInOABB(center, *MovementCollider))
        mDesiredPosition += (MovementCollider->ClosestPoint(center) - center) * Dampen(MovementDamping, seconds);

    mDesiredFov = Lerp(mDesiredFov, std::clamp(mDesiredFov, FovRange.x, FovRange.y), Dampen(FovDamping, seconds));
    // Height and pitch both follow from the zoom. If the curve gives 0.25, out is 0.75, and the
    // default ranges yield a height of 380 and a pitch of 38.75 degrees.
    const float out = 1 - std::clamp(PitchCurve.At(ZoomOf(mDesiredFov, FovRange)), 0.0f, 1.0f);
    mDesiredPosition.y = Between(HeightRange, out);
    const Vector3 euler = ToEuler(mInitial.Rot);
    mDesiredEuler = {Between(PitchAngleRange, out), euler.y + (EnableRotation ? mTotalRotateAngle : 0), euler.z};
}

float LobbyCameraController::ZoomScaleAt(float fov) const {
    // The ends are swapped because a wider view needs a smaller UI: by default a field of view of
    // 15 gives 2, 42.5 gives 1.5 and 70 gives 1.
    return Lerp(UIZoomScaleRange.y, UIZoomScaleRange.x,
                std::clamp((fov - FovRange.x) / (FovRange.y - FovRange.x), 0.0f, 1.0f));
}

void LobbyCameraController::ApplyCamera() {
    if (const Vector3 moved = mDesiredPosition - Owner().Position(); moved != Vector3(0)) OnMove.Raise(moved);
    Owner().SetPosition(mDesiredPosition);
    const float fov = mCamera->fieldOfView;
    // The old field of view is compared with the new one, so this must precede the assignment
    // below. The gap between the two limits prevents flicker: with 26 and 31.5, going from 30 to
    // 33 fades out, and only dropping below 26 fades in. Going back to 28 and up to 33 raises
    // OnFadeOut again.
    if (mDesiredFov > mFadeFov.y && fov < mFadeFov.y) OnFadeOut.Raise();
    if (mDesiredFov < mFadeFov.x && fov > mFadeFov.x) OnFadeIn.Raise();
    if (mDesiredFov != fov) {
        mZoomUIScale = ZoomScaleAt(fov);
        OnZoomChanged.Raise();
    }
    mCamera->fieldOfView = mDesiredFov;
    Owner().SetEulerAngles(mDesiredEuler);
}

CameraFocusInfo LobbyCameraController::Here() const {
    return {Owner().Position(), Owner().Rotation(), mCamera->fieldOfView};
}

void LobbyCameraController::FocusBuilding(int cfgId, Callback<void()> onCompleted) {
    const LobbyBuildings* buildings = LobbyBuildings::Instance();
    const BuildingConfig* building = buildings && !mIsFocusing ? buildings->GetBuildingConfig(cfgId) : nullptr;
    if (const auto focus = building ? building->GetCameraFocusInfo() : std::nullopt)
        DoFocus(*focus, FocusTweenTime, std::move(onCompleted));
}

void LobbyCameraController::DoFocus(const CameraFocusInfo& to, float seconds, Callback<void()> onCompleted) {
    const CameraFocusInfo from = Here();
    // A revert also comes through here while mIsFocusing is still set. Without this test it would
    // overwrite the view that it is returning to.
    if (!mIsFocusing) mFocusStart = from;
    mFocusTime = seconds;
    mIsFocusing = true;
    TweenValue(from.Fov, to.Fov, seconds, Guard(this, [this](float fov) { mCamera->fieldOfView = fov; }))
        .SetTarget(this);
    TweenValue(from.Rot, to.Rot, seconds,
               Guard(this, [this](const Quaternion& rotation) { Owner().SetRotation(rotation); }))
        .SetTarget(this);
    // The position takes 0.1 seconds longer than the zoom and rotation, so both have run their
    // time when its completion calls back.
    TweenValue(from.Pos, to.Pos, seconds + 0.1f,
               Guard(this, [this](const Vector3& position) { Owner().SetPosition(position); }))
        .SetTarget(this)
        .OnComplete(std::move(onCompleted));
}

void LobbyCameraController::RevertLastFocus(Callback<void()> onCompleted) {
    if (!mIsFocusing) return;
    DoFocus(mFocusStart, mFocusTime, Guard(this, [this, onCompleted] {
                // Cleared before the callback, so that the callback can start the next focus or
                // move.
                mIsFocusing = false;
                onCompleted();
            }));
}

void LobbyCameraController::MoveToBuilding(int cfgId, Callback<void()> onCompleted) {
    const LobbyBuildings* buildings = LobbyBuildings::Instance();
    if (const BuildingConfig* building = buildings ? buildings->GetBuildingConfig(cfgId) : nullptr)
        MoveTo(building->Owner().Position(), std::move(onCompleted));
}

void LobbyCameraController::MoveTo(const Vector3& worldPosition, Callback<void()> onCompleted) {
    if (mIsFocusing) return;
    CameraFocusInfo to = Here();
    const Vector3 center = CameraViewCenterToWorldPoint(to.Pos);
    Vector3 aim = worldPosition;
    // The target is taken at the height of the view's centre before it is limited to the collider,
    // so a building's own height does not affect which point is closest.
    if (MovementCollider) aim = MovementCollider->ClosestPoint({aim.x, center.y, aim.z});
    const Vector3 way(aim.x - center.x, 0, aim.z - center.z);
    to.Pos += way;
    // Speed sets the duration here: 30 units at a speed of 10 take 3 seconds. Unlike a focus, a
    // finished move gives control back to the player.
    DoFocus(to, glm::length(way) / MovementSpeed, Guard(this, [this, onCompleted] {
                mIsFocusing = false;
                onCompleted();
            }));
}

void LobbyCameraController::ResetCamera() {
    Owner().SetPosition(mDesiredPosition = mInitial.Pos);
    Owner().SetRotation(mInitial.Rot);
    mCamera->fieldOfView = mDesiredFov = mInitial.Fov;
}

GATHERED(TextTypes& types) { types.AddComponent<LobbyCameraController>("LobbyCameraController"); }
