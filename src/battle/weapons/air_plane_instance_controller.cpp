/*
 * Flies one aircraft along a curve to its target, and then either straight on or down in a fall,
 * before it returns to the pool. TakeOff has to come first, because it sets the curve, the times
 * and the callbacks that Update works with. Progress on the curve is a share from 0 to 1 of the
 * flight time, and each frame compares it with the shares for joining, diving, attacking and being
 * lost. Callbacks are taken out of their fields before they are called, so none runs twice in a
 * flight.
 */
#include "battle/weapons/air_plane_instance_controller.h"

#include "base/gathered.h"
#include "engine/audio/sound_group.h"
#include "engine/frame.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"

namespace {

// The share of the flight time stops at 1, so a drop at 10 is never reached.
constexpr float kNeverShotDown = 10;
constexpr float kFlyoutSpeed = 20;
constexpr float kFallTime = 2, kFallGravity = 2, kFallDrift = 10, kFallSmokeRate = 15;

}  // namespace

void AirPlaneInstanceController::Awake() {
    mDroppingEffect.InitializeGlobalEmitter(GetPathWithoutExt(PlaneDroppingEffectPrefabPath), &Owner(), nullptr);
    if (PlaneExplosionEffectPrefabPath.empty()) return;
    GlobalParticleEmitterManager::SpawnEmitterAsync(
        GetPathWithoutExt(PlaneExplosionEffectPrefabPath), nullptr,
        Guard(this, [this](ParticleEffectsEmitter* emitter) { mExplosionEmitter = emitter; }));
}

void AirPlaneInstanceController::OnEnable() {
    // Undoes what an earlier fall left behind, since Drop hides the model and a pooled plane is
    // used again.
    mDroppingEffect.Stop();
    SetShown(ModelRoot, true);
}

void AirPlaneInstanceController::TakeOff(const Vector3& targetPosition, const AirPlaneMoveConfig& moveConfig,
                                         int indexInFormation, float delayedTime, float destroyedRate,
                                         Callback<void()> onAttackCallback, Callback<void()> onFlyoutCallback,
                                         Callback<void()> onDestroyedCallback) {
    IsAlive = true;
    mMoveConfig = &moveConfig;
    Vector3 direction;
    float distance;
    AirPlaneMoveConfig::GetCurveDir(Owner(), targetPosition, direction, distance);
    moveConfig.GenerateFlyCurveNoAlloc(mCurrentCurve, Owner(), targetPosition, direction, distance, indexInFormation);
    mPrevious.clear();
    AddPreviousPositionAndForward();

    // Uses the straight distance, not the length of the curve. With a distance of 60, a speed of
    // 20 and an extra shot speed of 1.5, the flight takes 2 s. The minimum distance keeps a near
    // target from making the flight too short.
    mTotalMoveTime = std::max(glm::distance(Owner().Position(), targetPosition), AirPlaneMoveConfig::MIN_DISTANCE) /
                     moveConfig.PlaneFlySpeed / ExtraShotSpeed();
    mState = State::OnCurve;
    mStateTime = 0;
    mIsInPosition = mDived = false;
    mAttackT = moveConfig.GetAttackT();
    mStartDiveT = moveConfig.GetStartDiveT();
    mInPositionT = moveConfig.GetFormationInPositionT();
    // Has to follow the lines above, because it reads the flight time, the joining share and the
    // move config.
    SetPaces(indexInFormation, delayedTime);

    Random& random = Random::Instance();
    const bool isLostBeforeAttack = destroyedRate >= 1;
    // With the attack at 0.6, a plane lost early drops between 0.45 and 0.55, and one lost
    // afterwards between 0.65 and 0.8.
    if (isLostBeforeAttack) mDropT = mAttackT - random.Range(0.05f, 0.15f);
    else mDropT = random.Value() < destroyedRate ? mAttackT + random.Range(0.05f, 0.2f) : kNeverShotDown;
    // One long frame can pass both the drop and the attack. Without a callback, a plane that is
    // lost early can't attack even then.
    mOnAttack = isLostBeforeAttack ? nullptr : std::move(onAttackCallback);
    mOnFlyout = std::move(onFlyoutCallback);
    mOnDestroyed = std::move(onDestroyedCallback);
    Owner().SetLocalRotation(kNoRotation);
}

// A plane that takes off later flies faster to join its formation. In formation, planes in the rear rows fly slower.
void AirPlaneInstanceController::SetPaces(int indexInFormation, float delayedTime) {
    const float left = mInPositionT - delayedTime / mTotalMoveTime;
    if (left <= 0) LogError("Total move time is too short !!! Decrease the projectile speed!!!");
    // With joining at 0.4 of a 5 s flight, a plane without delay flies at 0.75 of the normal pace.
    // A delay of 1 s leaves 0.2, which gives 0.4 * 0.75 / 0.2 = 1.5.
    mTimeScaleBeforeInPosition = left > 0 ? mInPositionT * 0.75f / left : 1;
    const float rest = 1 - mInPositionT, behind = mMoveConfig->GetInFormationZoffset(indexInFormation).y;
    // If 0.6 of a 5 s flight is left and the row is 4 behind, the pace is 0.6 / (0.6 + 0.2) =
    // 0.75.
    mTimeScaleAfterInPosition = rest > 0 ? rest / (rest + behind * 0.25f / mTotalMoveTime) : 1;
}

void AirPlaneInstanceController::Update() {
    float seconds = Frame::Instance().deltaTime;
    if (seconds <= 0) return;
    if (mState == State::OnCurve) {
        seconds *= mIsInPosition ? mTimeScaleAfterInPosition : mTimeScaleBeforeInPosition;
        FlyAlongCurve(seconds);
    } else if (mState == State::FlyingOut) {
        FlyOut(seconds);
    } else if (mState == State::Dropping) {
        Drop(seconds);
    }
    mDroppingEffect.Update(seconds);
}

void AirPlaneInstanceController::FlyAlongCurve(float seconds) {
    // Without its config the plane has no curve to follow, so it flies straight on.
    if (!mMoveConfig) {
        mState = State::FlyingOut;
        return;
    }
    // Capped, so that the share ends at exactly 1 and the curve is never evaluated beyond its end.
    mStateTime = std::min(mStateTime + seconds, mTotalMoveTime);
    const float share = mStateTime / mTotalMoveTime;
    mIsInPosition |= share >= mInPositionT;
    const SegmentInfo segment = mMoveConfig->GetSegmentInfo(share);
    Owner().SetPosition(mCurrentCurve.EvaluatePosition(segment.StartPointIndex, segment.CurrentCurveT));
    // Reads the earlier poses before this frame's pose is added below, so the nose trails the
    // position slightly.
    const Vector3 forward = GetPlaneForward();
    Owner().SetRotation(LookRotation(forward, GetPlaneUp(forward)));
    AddPreviousPositionAndForward();

    if (share >= mStartDiveT && !std::exchange(mDived, true)) Sounds::Instance().PlayAt("bomber_dropbomb", Owner());
    // Runs in each frame after the attack point, but the field is empty from the second time on.
    if (share >= mAttackT) std::exchange(mOnAttack, nullptr)();
    // Tested before the end of the curve, so a plane that reaches both in one frame falls instead
    // of flying out.
    if (share >= mDropT) {
        StartDropping();
        std::exchange(mOnDestroyed, nullptr)();
    } else if (share >= 1) {
        mState = State::FlyingOut;
        mStateTime = 0;
        // Levels the nose, so that FlyOut, which follows the forward direction, leaves
        // horizontally.
        Owner().SetRotation(LookRotation(Flattened(Owner().Forward())));
    }
}

void AirPlaneInstanceController::FlyOut(float seconds) {
    mStateTime += seconds;
    Owner().SetPosition(Owner().Position() + Owner().Forward() * (kFlyoutSpeed * seconds));
    if (mStateTime < MAX_FLYOUT_TIME) return;
    // Also tells ShipAntiAirGunConfig to stop aiming at this plane at its next update of targets.
    IsAlive = false;
    mState = State::Idle;
    mOnDestroyed = nullptr;
    std::exchange(mOnFlyout, nullptr)();
    PooledEffects::Despawn(&Owner());
}

void AirPlaneInstanceController::StartDropping() {
    IsAlive = false;
    mState = State::Dropping;
    mStateTime = 0;
    mDropStartPos = Owner().Position();
    mDropRotateSpeed = Random::Instance().Range(10.0f, 40.0f);
    if (Random::Instance().Value() < 0.5f) mDropRotateSpeed = -mDropRotateSpeed;
    // The plane veers according to its roll: a rotate speed of 30 adds 0.3 along the right axis.
    // Normalizing keeps the horizontal speed at 10 in either case.
    mDropHorizontalSpeed = Normalized(Flattened(Owner().Forward()) + kRight * (mDropRotateSpeed * 0.01f)) * kFallDrift;
    mDroppingEffect.Play(kFallSmokeRate, nullptr);
}

void AirPlaneInstanceController::Drop(float seconds) {
    // Capped at 2 s, where the plane is 2 * 2 * 2 / 2 = 4 below its start and 20 further on.
    const float t = mStateTime = std::min(mStateTime + seconds, kFallTime);
    Owner().SetPosition(mDropStartPos + mDropHorizontalSpeed * t - kUp * (kFallGravity * t * t / 2));
    Owner().SetRotation(LookRotation(mDropHorizontalSpeed - kUp * (kFallGravity * t)));
    // The line above sets the rotation afresh, so this is the whole roll since the start of the
    // fall and not one frame's part.
    Owner().Rotate({0, 0, t * mDropRotateSpeed});
    if (t < kFallTime) return;
    if (mExplosionEmitter) mExplosionEmitter->Emit(Owner().Position(), kNoRotation, 1, 1);
    mDroppingEffect.Stop();
    PooledEffects::Despawn(&Owner(), 1);
    mState = State::Idle;
    SetShown(ModelRoot, false);
}

Vector3 AirPlaneInstanceController::GetPlaneForward() const {
    // Needs at least one pose, which TakeOff adds. From two poses on, the direction is the step
    // between the two oldest.
    return mPrevious.size() < 2 ? mPrevious[0].forward : Normalized(mPrevious[1].position - mPrevious[0].position);
}

// Tilts the plane in curves, by the angle of its latest turn.
Vector3 AirPlaneInstanceController::GetPlaneUp(const Vector3& forward) const {
    // Flattened, so that climbing and diving don't count as turns.
    const Vector3 was = Flattened(mPrevious.front().forward), is = Flattened(mPrevious.back().forward);
    const float lengths = glm::length(was) * glm::length(is), turn = was.z * is.x - was.x * is.z;
    if (lengths < 1e-15f || turn == 0) return kUp;
    // Rounding can push the cosine just past 1, where acos would give NaN.
    const float angle = std::acos(std::clamp(glm::dot(was, is) / lengths, -1.0f, 1.0f));
    // Turns of up to half a degree leave the plane level, which keeps it from trembling on nearly
    // straight stretches.
    return glm::degrees(angle) > 0.5f ? glm::angleAxis(turn > 0 ? -angle : angle, forward) * kUp : kUp;
}

void AirPlaneInstanceController::AddPreviousPositionAndForward() {
    if (mPrevious.size() == 3) mPrevious.erase(mPrevious.begin());
    mPrevious.push_back({Owner().Position(), Owner().Forward()});
}

GATHERED(TextTypes& types) { types.AddComponent<AirPlaneInstanceController>("AirPlaneInstanceController"); }
