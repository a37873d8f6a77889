/*
 * Turns finger movements into a view of the ship, and runs the tweens that move this view by
 * themselves. Update passes drags and pinches on only while neither a ship nor a flag animation
 * runs. The owner takes the turn, CameraRotationPoint the pitch, and the camera its tilt and
 * distance, while FakePointTrans records the pose that the camera has in the normal view.
 * SetFlagCamera takes the camera out of its usual parent, and ResetCamera brings it back to that
 * pose. A timeline replaces the camera while it plays, and a delayed call restores it at the end.
 */
#include "scenes/ships/lobby_ship_camera_controller.h"

#include <algorithm>

#include "base/clock.h"
#include "base/gathered.h"
#include "engine/motion/object_tweens.h"
#include "engine/scene/object_tools.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scenes.h"
#include "engine/ui/touches.h"
#include "framework/quality/quality_setting_interface.h"

namespace {

constexpr float kRoughPi = 3.14f;
constexpr float kFlagSeconds = 0.5f;
constexpr float kLengthThatTheTimelineFrames = 20;

// Maps angles from 0 to `most` onto 0 to 1 along a sine, so that movements start and end gently.
// For 45 of 90 the sine is 0 and the result 0.5.
float SmoothShare(float angle, float most) {
    return std::clamp((std::sin((angle / most - 0.5f) * kRoughPi) + 1) / 2, 0.0f, 1.0f);
}

// Returns a factor for the camera's distance, which makes room for the window's panels. Short ships need the most room.
float StandBack(ShipCameraPosType place, float length) {
    // A ship of length 10 gets 1.2 + 6 * 0.05 = 1.5; from length 16 on, the factor stays at 1.2.
    return place == ShipCameraPosType::Middle ? 1.2f + std::max(0.0f, 16 - length) * 0.05f : 1;
}

void TurnTowards(SceneObject& object, const Vector3& direction, float share) {
    object.SetRotation(LookRotation(Normalized(glm::mix(object.Forward(), direction, share))));
}

void StopTweensOf(const Tracked& target) { Tweens::Instance().KillAllOf(&target); }

// Returns the time of the first marker with this type, or 0, the start of the timeline, if the
// timeline, the track or the marker is missing.
float MarkerTimeOf(const TimelinePlayer& player, ReceivedShipSignalType type) {
    if (const TimelineTrack* track = player.timeline ? player.timeline->FindTrack("Cameras") : nullptr)
        for (const TimelineMarker& marker : track->markers) {
            const auto* step = dynamic_cast<const SignalEmitterForReceivedShip*>(marker.signal.get());
            if (step && step->Type == type) return step->markerTime;
        }
    return 0;
}

}  // namespace

void LobbyShipCameraController::Start() {
    ResetCamera(0);
    // The handler is registered before the owner is switched off below, so that a later change to
    // a stage scene can switch it on again.
    Scenes::Instance().OnActiveSceneChanged.Add(
        this, [this](Scene* before, Scene& now) { OnActiveSceneChanged(before ? before->Name() : "", now.Name()); });
    SetEnable(false);
}

void LobbyShipCameraController::SetEnable(bool enable) {
    // Only a real change goes on from here, so repeated calls don't switch the shadow scenario
    // again.
    if (Owner().IsActiveSelf() == enable) return;
    Owner().SetActive(enable);
    if (enable && FlareBatch) FlareBatch->Refresh();
    QualitySettingInterface::SwitchShadowScenario(enable ? ShadowQualityScenario::ShipExhibition
                                                         : ShadowQualityScenario::Lobby);
}

void LobbyShipCameraController::OnActiveSceneChanged(const std::string& before, const std::string& now) {
    LogInfo("SceneManagerOnActiveSceneChanged: {} ===> {} LobbyShipCameraEnable: {}", before, now,
            !DisableCameraEnableOneActiveSceneChanged);
    if (DisableCameraEnableOneActiveSceneChanged) return;
    // Each name also covers its lit variant: "Dock" in mShipScenes matches the scenes "Dock" and
    // "Dock_light".
    const auto isIt = [&](const std::string& scene) { return now == scene || now == scene + "_light"; };
    const bool isStage = now.starts_with("Nation_") || std::ranges::any_of(mShipScenes, isIt);
    // PlayShowShipTimeline switches off the camera's own object, which SetEnable doesn't touch, as
    // it handles only the owner.
    if (isStage) CameraTrans().SetActive(true);
    SetEnable(isStage);
}

void LobbyShipCameraController::Update() {
    const std::vector<Finger>& fingers = mUse.Passed();
    if (!EnableInteraction || mIsShipAnimating || mIsFlagAnimating) return;
    if (!fingers.empty() && ui::Touches::Instance().Target()) return;
    const Vector2 moved = Fingers::ScaledDelta(fingers);
    UpdatePitch(moved.y * PitchSpeed);
    if (moved.x * RotationSpeed != 0) UnAnimationSample(mCurrentTime + moved.x * RotationSpeed);
    // A pinch ratio of 1 leaves the zoom as it is. With a ZoomSpeed of 0.01, a ratio of 1.2 adds
    // 0.01 * 0.2 * 100 = 0.2.
    ApplyZoom(mCurrentZoom + ZoomSpeed * (Fingers::PinchRatio(fingers) - 1) * 100);
}

// Turns the camera around the ship to the angle `time`, in full turns from the bow. It looks at the nearer end of the
// ship, or from the side at the middle, from farther away.
void LobbyShipCameraController::UnAnimationSample(float time) {
    mCurrentTime = time;
    Owner().SetEulerAngles({0, time * 360, 0});
    // The angle is folded by the ship's symmetry. A time of -0.125 has the floor -1, so yaw is
    // 315, and fromBow, fromEnd and fromAxis are all 45. The slant is then about 1 and the side
    // shift 1.5.
    const float yaw = (time - std::floor(time)) * 360;
    const float fromBow = yaw > 180 ? 360 - yaw : yaw;
    const float fromEnd = fromBow > 90 ? 180 - fromBow : fromBow;
    const float fromAxis = fromEnd > 45 ? 90 - fromEnd : fromEnd;
    const float slant = std::sin(fromAxis / 45 / kRoughPi * 5);
    // The sign changes at 0, 90, 180 and 270 degrees. There fromAxis is 0 and so is the shift,
    // which keeps the camera from jumping.
    const bool isPositive = (yaw > 90 && yaw <= 180) || yaw >= 270;
    const float side = std::min(slant * slant, 1.0f) * (isPositive ? 1.5f : -1.5f);

    // For a length of 20 and an offset of 2, the pivot runs from -8 at the bow through 0 abeam to
    // 8 at the stern.
    const float reach = mShipMeshSize.z / 2 - CameraRootXOffset;
    Vector3 pivot = Owner().LocalPosition();
    pivot.x = glm::mix(-reach, reach, SmoothShare(fromBow, 180));
    Owner().SetLocalPosition(pivot);
    // Until a ship's size is known, only the turn and the pivot are set, and the camera keeps its
    // distance.
    if (mShipMeshSize.z == 0) return;
    // CameraZRange.x applies at bow and stern, CameraZRange.y abeam. A ship of length 10 in the
    // middle, seen from the bow, gets -10 * 1.5 = -15 with the default range.
    const float distance = glm::mix(CameraZRange.x, CameraZRange.y, SmoothShare(fromEnd, 90));
    const Vector3 stand(side + (mShipCameraPosType == ShipCameraPosType::Middle ? 0 : 0.5f * LeftShiftScale),
                        0.1f * mShipMeshSize.y, distance * StandBack(mShipCameraPosType, mShipMeshSize.z));
    FakePointTrans->SetLocalPosition(stand);
    // In the flag view the parent is Station, so only the fake point follows the turn.
    if (CameraTrans().Parent() == CameraRotationPoint) CameraTrans().SetLocalPosition(stand);
}

// Poses the owner from its clip instead of by calculation. It stores the time as well, so that
// UnAnimationSample can go on from the same angle.
void LobbyShipCameraController::AnimationSample(float time) {
    mCurrentTime = time;
    if (auto* clip = Owner().GetComponent<ClipPlayer>()) clip->Sample("", time - std::floor(time));
}

// A positive delta lowers the pivot to the water, then tilts the camera up; a negative one reverses that.
void LobbyShipCameraController::UpdatePitch(float delta) {
    if (delta > 0) {
        // With a lower limit of 2, a pitch of 5 and no tilt, a delta of 8 spends 3 on the pitch
        // and 5 on the tilt, which ends at -5. A delta of -8 then takes back the 5 first and
        // raises the pitch to 5 again.
        const float lowered = std::min(delta, std::max(0.0f, mCurrentPitchRotation - PitchRotationRange.x));
        mCurrentPitchRotation -= lowered;
        if (delta > lowered)
            mTargetCameraPitch =
                std::clamp(mTargetCameraPitch - (delta - lowered), CameraPitchRange.x, CameraPitchRange.y);
    } else if (delta < 0) {
        const float untilted = std::min(-delta, std::max(0.0f, -mTargetCameraPitch));
        mTargetCameraPitch += untilted;
        if (-delta > untilted && mCurrentPitchRotation < PitchRotationRange.y)
            mCurrentPitchRotation =
                std::clamp(mCurrentPitchRotation - (delta + untilted), PitchRotationRange.x, PitchRotationRange.y);
    }
    // The flag view takes over the fake point's position but not the tilt, because LookAt
    // determines the whole rotation.
    if (mIsFlagCamera) {
        CameraTrans().SetPosition(FakePointTrans->Position());
        CameraTrans().LookAt(mFlagPoint);
    } else {
        CameraTrans().SetLocalEulerAngles({mTargetCameraPitch, 0, 0});
        FakePointTrans->SetLocalEulerAngles({mTargetCameraPitch, 0, 0});
    }
    CameraRotationPoint->SetLocalEulerAngles({mCurrentPitchRotation, 0, 0});
}

void LobbyShipCameraController::ApplyZoom(float zoom) {
    // The field of view in the flag view belongs to MoveToFlag.
    if (mIsFlagCamera) return;
    mCurrentZoom = std::clamp(zoom, 0.0f, 1.0f);
    TargetCamera->fieldOfView = glm::mix(FOVRange.x, FOVRange.y, mCurrentZoom);
}

// Sets only the numbers, so that UpdatePitch later starts from a level camera. The callers move
// the objects with their own tweens.
void LobbyShipCameraController::Level(float pitch) {
    mTargetCameraPitch = 0;
    mCurrentPitchRotation = std::clamp(pitch, PitchRotationRange.x, PitchRotationRange.y);
}

void LobbyShipCameraController::SetShipMeshSize(const Vector3& size) {
    mShipMeshSize = size;
    // A ship of length 30 scales the dolly by 1.5, so that the timeline frames it like one of
    // length 20.
    if (ShowShipDolly) ShowShipDolly->SetLocalScale(Vector3(size.z / kLengthThatTheTimelineFrames));
}

void LobbyShipCameraController::SetupShipCameraConfig(ShipSizeTypeEnum shipSize) {
    if (mIsFlagCamera) return;  // keep the view, because the ship is reloaded for each flag that is tried on
    // SetShipMeshSize must have been called for this ship, because both the field of view and the
    // distance come from its length.
    SetShipCameraConfig(1, GetShipCameraConfig(shipSize));
    UnAnimationSample(mCurrentTime);
}

void LobbyShipCameraController::SetShipCameraConfig(float tweenTime, const ShipCameraConfig* config) {
    // The config only decides whether the length counts; its contents aren't read here. With the
    // default range, a length of 30 gives 60 degrees, and a length of 10 gives 20, raised to 50.
    const float fov = config ? std::clamp(mShipMeshSize.z / 15 * 30, FOVRange.x, FOVRange.y) : DefaultFov;
    mCurrentZoom = ZoomOf(fov);
    Level(TargetShipRotation.x);

    Camera* const camera = TargetCamera;
    // Each object's earlier tweens are stopped first, because two tweens would write the same
    // value in turn. SetTarget below ties the value tween to the camera, so that this call can
    // find it.
    StopTweensOf(*camera);
    TweenValue(camera->fieldOfView, fov, tweenTime, Guard(camera, [camera](float now) { camera->fieldOfView = now; }))
        .SetTarget(camera);
    StopTweensOf(*Station);
    TweenPosition(*Station, ShipRoot->Position(), tweenTime);
    StopTweensOf(*CameraRotationPoint);
    TweenLocalRotation(*CameraRotationPoint, FromEuler(TargetShipRotation), tweenTime);
    // While LeaveFlag runs, its own tween turns the camera, and a second one would work against
    // it.
    if (mIsFlagAnimating) return;

    mIsShipAnimating = true;
    StopTweensOf(CameraTrans());
    TweenLocalRotation(CameraTrans(), kNoRotation, tweenTime).OnComplete(Guard(this, [this, fov] {
        // Update accepts fingers again from here. SetFlagCamera, which stops this tween, clears
        // the flag itself.
        mIsShipAnimating = false;
        mCurrentZoom = ZoomOf(fov);
    }));
}

void LobbyShipCameraController::SetShipCameraPosition(ShipCameraPosType posType) {
    // The shift set below lasts until UnAnimationSample next places the camera; that calculation
    // uses the stored type.
    mShipCameraPosType = posType;
    Vector3 place = CameraTrans().LocalPosition();
    place.x = posType == ShipCameraPosType::Left ? LeftShiftScale : 0;
    CameraTrans().SetLocalPosition(place);
}

void LobbyShipCameraController::ResetCamera(float tweenTime) {
    // This must come before SetShipCameraConfig, which checks the mIsFlagAnimating that LeaveFlag
    // sets.
    if (mIsFlagCamera) LeaveFlag(tweenTime);
    ResetTrans(*ShipRoot);
    // Whole turns are dropped, so that after 3.25 turns the camera goes back from 0.25 instead of
    // unwinding all of them.
    TweenValue(mCurrentTime - std::floor(mCurrentTime), AnimStartPos, tweenTime,
               Guard(this, &LobbyShipCameraController::UnAnimationSample));
    SetShipCameraConfig(tweenTime, nullptr);
}

void LobbyShipCameraController::LeaveFlag(float tweenTime) {
    StopTweensOf(*this);  // the camera may still be on its way to the flag
    mIsFlagAnimating = true;
    mIsFlagCamera = false;
    const auto step = Guard(this, [this](float share) {
        // The fake point itself moves during the reset, so its position is read anew at each step.
        CameraTrans().SetPosition(FakePointTrans->Position());
        TurnTowards(CameraTrans(), FakePointTrans->Forward(), share);
    });
    TweenValue(0.0f, 1.0f, tweenTime, step).SetTarget(this).OnComplete(Guard(this, [this] {
        mIsFlagAnimating = false;
        // The camera changes its parent only at the end of the turn. Copying local values keeps
        // the view because FakePointTrans is posed in the same local terms.
        CameraTrans().SetParent(CameraRotationPoint, KeepPlace::Local);
        CameraTrans().SetLocalPosition(FakePointTrans->LocalPosition());
        CameraTrans().SetLocalRotation(FakePointTrans->LocalRotation());
    }));
}

void LobbyShipCameraController::SetFlagCamera(const Vector3& flagPoint) {
    mFlagPoint = flagPoint;
    // This also stops an unfinished LeaveFlag, whose completion would put the camera back under
    // its usual parent.
    StopTweensOf(*this);
    StopTweensOf(*TargetCamera);  // a camera movement towards a newly loaded ship may still be running
    StopTweensOf(*CameraRotationPoint);
    StopTweensOf(CameraTrans());
    mIsShipAnimating = false;
    // The parent changes only on entry, not when another flag is chosen. Keeping the world place
    // avoids a jump before the tween starts.
    if (!std::exchange(mIsFlagCamera, true)) CameraTrans().SetParent(Station, KeepPlace::World);
    mCurrentZoom = ZoomOf(DefaultFov);
    Level(ShipFlagRotation.x);
    mIsFlagAnimating = true;
    ResetTrans(*ShipRoot);
    Station->SetPosition(ShipRoot->Position());
    TweenValue(0.0f, 1.0f, kFlagSeconds, Guard(this, &LobbyShipCameraController::MoveToFlag))
        .SetTarget(this)
        .OnComplete(Guard(this, [this] { mIsFlagAnimating = false; }));
}

// Moves the camera from its current position by this share of the way to the ship's flag.
void LobbyShipCameraController::MoveToFlag(float share) {
    // Each step starts from the current values, so the shares compound: after 0.1 and 0.2, 0.9 *
    // 0.8 = 0.72 of the way is left. A share of 1 lands on the target. The pivot is posed before
    // the fake point's position is read, and the camera is moved before its direction to the flag
    // is calculated.
    AnimationSample(glm::mix(mCurrentTime, FlagTimePoint, share));
    CameraRotationPoint->SetLocalEulerAngles(
        glm::mix(CameraRotationPoint->LocalEulerAngles(), ShipFlagRotation, share));
    CameraTrans().SetPosition(glm::mix(CameraTrans().Position(), FakePointTrans->Position(), share));
    TargetCamera->fieldOfView = glm::mix(TargetCamera->fieldOfView, FOVRange.x, share);
    TurnTowards(CameraTrans(), Normalized(mFlagPoint - CameraTrans().Position()), share);
}

LobbyShipAppearEventHandler& LobbyShipCameraController::ShipAppearEventHandler() const {
    return Need(ShipRoot->GetComponent<LobbyShipAppearEventHandler>(), "the stage's event handler");
}

void LobbyShipCameraController::PlayShowShipTimeline(ReceivedShipSignalType type, Callback<void()> onEndCallback) {
    TimelinePlayer& player = *ShowShipPlayableDirector;
    CameraTrans().SetActive(false);
    player.Owner().SetActive(true);
    player.Play();
    const float start = type == ReceivedShipSignalType::None ? 0 : MarkerTimeOf(player, type);
    player.SetTime(start);

    if (mShowShipTween) mShowShipTween->Kill();
    // The delay is what remains after the marker: a timeline of 10 seconds started at 4 ends after
    // 6.
    mShowShipTween = &DelayedCall(static_cast<float>(player.Duration()) - start, Guard(this, [this, onEndCallback] {
                                      Clock::Instance().timeScale = 1;
                                      // Cleared before the callback, which may start another
                                      // timeline and store a new tween here.
                                      mShowShipTween = nullptr;
                                      ShowShipPlayableDirector->Owner().SetActive(false);
                                      CameraTrans().SetActive(true);
                                      onEndCallback();
                                  }));
}

void LobbyShipCameraController::PauseShowShipTimeline(bool pause) {
    if (pause) ShowShipPlayableDirector->Pause();
    else ShowShipPlayableDirector->Resume();
    // The end call must wait too, or it would hide the timeline while that is paused.
    if (mShowShipTween) mShowShipTween->SetPaused(pause);
}

void LobbyShipCameraController::KillPlayShowShipTimeline() {
    // The tween is null once the end call has run, so a late call does nothing.
    if (mShowShipTween) mShowShipTween->Complete();
}

GATHERED(TextTypes& types) { types.AddComponent<LobbyShipCameraController>("LobbyShipCameraController"); }
