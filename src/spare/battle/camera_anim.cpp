/*
 * Drives up to four independent camera channels: move, look-at, field of view and shake.
 * BeginAnim() starts a tween on each enabled channel, whose state goes from waiting through
 * fade-in to idle and stays there until EndAnim() brings the camera back. The rest pose is zero
 * local position and no local rotation, so the parent object determines where the camera returns
 * to. FilmOrbit works separately and repositions an orbiting camera.
 */
#include "spare/battle/camera_anim.h"

#include "base/gathered.h"
#include "engine/motion/object_tweens.h"
#include "engine/random.h"
#include "engine/scene/prefab.h"

namespace {

// Returns where the object's line of sight meets the horizontal plane at `height`.
Vector3 SightOnPlane(const SceneObject& trans, float height) {
    // The distance along the sight is the height difference divided by forward.y: from y = 10 with
    // forward.y = -0.5, the plane at 0 is reached after 20 units. A nearly horizontal sight would
    // divide by almost zero, so a point one unit ahead is used instead.
    const Vector3 from = trans.Position(), forward = trans.Forward();
    return from + forward * (std::abs(forward.y) > 1e-5f ? (height - from.y) / forward.y : 1);
}

// The rotation is computed for an eye at `from`, not at the current position, so that the aim is
// right when a simultaneous move has ended there.
Tween& TweenToLook(SceneObject& trans, const Vector3& from, const Vector3& at, float seconds) {
    return TweenRotation(trans, LookRotation(Normalized(at - from)), seconds);
}

Tween& TweenFov(Camera& cam, float to, float seconds) {
    return TweenValue(cam.fieldOfView, to, seconds, Guard(&cam, [&cam](float fov) { cam.fieldOfView = fov; }));
}

}  // namespace

void CameraAnimSetting::Kill() {
    if (CurTweener) CurTweener->Kill();
    CurState = AnimState::NONE;
}

void CameraAnimSetting::FadeIn(Tween& tween, Callback<void()> onStart) {
    // The old tween has to go first, or its completion could overwrite the state of the new one.
    // WAIT_TO_PLAY already counts as playing, so EndAnim() also handles a channel that is still in
    // its delay.
    Kill();
    CurState = AnimState::WAIT_TO_PLAY;
    CurTweener = &tween.SetDelay(Delay).OnComplete(Guard(this, [this] { CurState = AnimState::IDLE; }));
    tween.OnStart(Guard(this, [this, onStart] {
        CurState = AnimState::FADEIN;
        onStart();
    }));
}

void CameraAnimSetting::FadeOut(Tween& tween) {
    Kill();
    CurState = AnimState::FADEOUT;
    CurTweener = &tween.OnComplete(Guard(this, [this] { CurState = AnimState::NONE; }));
}

void BattleCameraAnim::BeginAnim(SceneObject* trans, Camera* cam, const SceneObject* lookAtTarget) {
    // The end point of the move, or the current position if the move is disabled; the rotations
    // below aim from here.
    const Vector3 destination =
        trans ? trans->Position() + (CameraMoveEnabled ? CameraMoveOffset : Vector3(0)) : Vector3(0);
    if (CameraMoveEnabled && trans) {
        const float time = MoveAnimSetting.FadeInTime;
        MoveAnimSetting.FadeIn(TweenPosition(*trans, destination, time),
                               Guard(trans, [=, keepsAim = !LookAtAnimEnabled] {
                                   // Turns the camera during the move so that it keeps facing the
                                   // same point on the plane y = 0. This is left out if the
                                   // look-at channel is enabled, since both would drive the
                                   // rotation.
                                   if (keepsAim) TweenToLook(*trans, destination, SightOnPlane(*trans, 0), time);
                               }));
    }
    if (LookAtAnimEnabled && trans && lookAtTarget) {
        Vector3 aim = lookAtTarget->Position();
        // Blends on the plane at the target's height. With the current aim at x = 8, the target at
        // x = 0 and a percentage of 0.25, the camera looks at x = 6.
        if (LookAtPercentage < 0.99f) aim = glm::mix(SightOnPlane(*trans, aim.y), aim, LookAtPercentage);
        LookAtAnimSetting.FadeIn(TweenToLook(*trans, destination, aim, LookAtAnimSetting.FadeInTime));
    }
    if (FovAnimEnabled && cam) {
        // Saved before the tween changes it, because EndAnim() fades back to this value.
        FovAnimSetting.OriginalFov = cam->fieldOfView;
        FovAnimSetting.FadeIn(TweenFov(*cam, cam->fieldOfView * CameraFovScale, FovAnimSetting.FadeInTime));
    }
    if (ShakeEnabled && cam) ShakeAnimSetting.FadeIn(TweenShake(cam->Owner(), {ShakeStrength}, ShakeDuration));
}

void BattleCameraAnim::EndAnim(SceneObject* trans, Camera* cam) {
    if (CameraMoveEnabled && MoveAnimSetting.IsPlaying() && trans) {
        const float time = MoveAnimSetting.FadeOutTime;
        MoveAnimSetting.FadeOut(TweenLocalPosition(*trans, Vector3(0), time));
        // The world position that zero local position corresponds to, needed because TweenToLook()
        // works in world space.
        const Vector3 home = trans->Parent() ? trans->Parent()->Position() : Vector3(0);
        if (!LookAtAnimEnabled) TweenToLook(*trans, home, SightOnPlane(*trans, 0), time);
    }
    if (LookAtAnimEnabled && LookAtAnimSetting.IsPlaying() && trans)
        LookAtAnimSetting.FadeOut(TweenLocalRotation(*trans, kNoRotation, LookAtAnimSetting.FadeOutTime));
    if (FovAnimEnabled && FovAnimSetting.IsPlaying() && cam)
        FovAnimSetting.FadeOut(TweenFov(*cam, FovAnimSetting.OriginalFov, FovAnimSetting.FadeOutTime));
    // The shake has no fade-out: it is cut off, and the offset it may have left is cleared.
    if (ShakeEnabled && ShakeAnimSetting.IsPlaying()) {
        ShakeAnimSetting.Kill();
        if (cam) cam->Owner().SetLocalPosition(Vector3(0));
    }
}

void BattleCameraAnim::StopAnim() {
    for (const auto* channel : {&MoveAnimSetting, &LookAtAnimSetting, &FovAnimSetting, &ShakeAnimSetting})
        if (channel->CurTweener) channel->CurTweener->Complete();
}

// Also true while a finished fade-in is being held, until EndAnim() has run its course.
bool BattleCameraAnim::IsPlaying() const {
    return MoveAnimSetting.IsPlaying() || LookAtAnimSetting.IsPlaying() || FovAnimSetting.IsPlaying() ||
           ShakeAnimSetting.IsPlaying();
}

void FilmOrbit::Update() {
    // Acts only while the axis is below 2. At 1, an entry with XAxisOffset 5 moves the axis to 5,
    // and the next update leaves it alone.
    if (!mOrbital || mOrbital->axisValue >= 2 || OrbitMoveConfigList.empty()) return;
    const auto& place = OrbitMoveConfigList[Random::Instance().Range(0, static_cast<int>(OrbitMoveConfigList.size()))];
    mOrbital->axisValue = place.XAxisOffset;
    mOrbital->followOffset = place.FollowOffset;
}

GATHERED(TextTypes& types) {
    types.AddComponent<FilmOrbit>("FilmOrbit");
    types.AddRecord<BattleCameraAnimConfig>("BattleCameraAnimConfig");
}
