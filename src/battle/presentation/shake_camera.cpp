/*
 * Runs a chain of random shakes: Start schedules the first, ShakeOnce runs it as a tween, and
 * OnShaken resets the camera and schedules the next while the count lasts.
 */
#include "battle/presentation/shake_camera.h"

#include "base/gathered.h"
#include "engine/motion/object_tweens.h"
#include "engine/random.h"
#include "engine/render/camera.h"
#include "engine/scene/prefab.h"

namespace {

float AnyWithin(const Vector2& range) { return Random::Instance().Range(range.x, range.y); }

}  // namespace

void ShakeCamera::Start() {
    mCamTrans = TargetCamera;
    if (!mCamTrans) mCamTrans = &Need(Camera::Main(), "a camera to shake").Owner();
    mCurrentLoopTimes = LoopTimes;
    ShakeAfter(StartDelay);
}

void ShakeCamera::OnDisable() {
    if (mNextShake) mNextShake->Kill();
    // If a running shake completes after this, the count drops to -1 and no other follows.
    mCurrentLoopTimes = 0;
}

void ShakeCamera::ShakeAfter(float seconds) {
    mNextShake = &DelayedCall(seconds, Guard(this, &ShakeCamera::ShakeOnce));
}

void ShakeCamera::ShakeOnce() {
    if (!mCamTrans) return;
    const float duration = AnyWithin(RandomDuration);
    const Shake shake{Vector3(AnyWithin(RandomStrenth)), static_cast<int>(AnyWithin(RandomVibrato))};
    TweenShake(*mCamTrans, shake, duration).OnComplete(Guard(this, &ShakeCamera::OnShaken));
}

void ShakeCamera::OnShaken() {
    if (!mCamTrans) return;
    // This is the parent's origin, not the earlier position, so the parent must carry the camera's
    // real placement.
    mCamTrans->SetLocalPosition(Vector3(0));
    mCamTrans->SetLocalRotation(kNoRotation);
    if (--mCurrentLoopTimes > 0) ShakeAfter(AnyWithin(RandomInterval));
}

GATHERED(TextTypes& types) { types.AddComponent<ShakeCamera>("ShakeCamera"); }
