/*
 * Flies shells and missiles along paths that are fully computed when they are fired. Shoot records
 * the start and target, then works out speeds, accelerations and a total time that fit together.
 * Update evaluates those formulas at the elapsed time, so the frame rate does not bend the path.
 * Both classes finish in Arrive, which snaps to the target, hides the shell, schedules the return
 * to the pool and calls the listener.
 */
#include "battle/weapons/shells.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/random.h"
#include "engine/render/strips.h"

void BulletController::Awake() {
    mTrailRenderer = Owner().GetComponentInChildren<TrailRenderer>(Inactive::Skip);
    // The object stays for the trail's own lifetime plus 0.1 seconds, so that the trail is not cut
    // off on arrival.
    mTrailTime = mTrailRenderer ? mTrailRenderer->time + 0.1f : TrailTime;
}

void BulletController::Shoot(const BulletInfo& info, const GunBulletMoveConfig& config,
                             Callback<void()> onLifeTimeEndCallback) {
    InitParabolaMove(info, config, config.ParabolaMoveParameter, std::move(onLifeTimeEndCallback));
}

void BulletController::BeginFlight(const BulletInfo& info, Callback<void()> onLifeTimeEndCallback) {
    static const int BULLET_START_PROP_ID = ShaderPropertyId("_StartPos");
    mOnLifeTimeEndListener = std::move(onLifeTimeEndCallback);
    mIsMoving = true;
    mMoveTime = 0;
    mStartPos = Owner().Position();
    TargetPosition = info.TargetPosition;
    if (mTrailRenderer) {
        // A pooled shell has moved since its last flight; without clearing, the trail could
        // stretch from the old place.
        mTrailRenderer->Clear();
        mTrailRenderer->properties.Set(BULLET_START_PROP_ID, Vector4(mStartPos, 0));
    }
    SetShown(BulletObject, true);
}

void BulletController::InitParabolaMove(const BulletInfo& info, const ProjectileMoveConfigBase& config,
                                        const ParabolaMoveParameter& parabola, Callback<void()> onLifeTimeEndCallback) {
    BeginFlight(info, std::move(onLifeTimeEndCallback));
    const float distance = glm::distance(mStartPos, TargetPosition);
    const float spread = Random::Instance().Range(-parabola.RandomFlyTime, parabola.RandomFlyTime);
    // At distance 300, speed 100, spread 0.2 and ratio 2 this gives 1.6 seconds. The lower limit
    // matters because the code below divides by the time.
    const float time = std::max((distance / config.ProjectileSpeed + spread) / ExtraShotSpeed(), kShortestFlight);
    mTotalMoveTime = time;

    const float from = mStartPos.y, to = TargetPosition.y;
    const float apex = distance * parabola.BulletMaxHeightRatio + std::max(from, to);
    mGravity = mStartVerticalVelocity = 0;
    if (parabola.BulletMaxHeightRatio <= 0.001f) {
        mStartVerticalVelocity = (to - from) / time;
    } else if (apex > 0 && apex > std::max(from, to)) {
        // Rise and fall last in proportion to the square roots of their heights. From 30 over an
        // apex of 40 down to 0 in 3 seconds, the rise takes 1 second, gravity is 20 and the start
        // velocity is 20.
        const float rise = time / (std::sqrt((apex - to) / (apex - from)) + 1);
        mGravity = 2 * (apex - to) / ((time - rise) * (time - rise));
        mStartVerticalVelocity = (apex - from + mGravity * rise * rise / 2) / rise;
    }

    const Vector3 way = Flattened(TargetPosition - mStartPos);
    mMoveHorizontalDir = Normalized(way);
    mDrag = parabola.DragForce;
    // Makes up for the distance lost to drag: 100 units in 2 seconds with drag 10 need a start
    // velocity of 60, as 60 * 2 - 10 * 4 / 2 = 100.
    mStartHorizontalVelocity = glm::length(way) / time + time * mDrag / 2;
}

void BulletController::Update() {
    if (!mIsMoving || Frame::Instance().deltaTime <= 0) return;
    const float t = mMoveTime = std::min(mMoveTime + Frame::Instance().deltaTime, mTotalMoveTime);
    const Vector3 place = mStartPos + mMoveHorizontalDir * (mStartHorizontalVelocity * t - mDrag * t * t / 2) +
                          kUp * (mStartVerticalVelocity * t - mGravity * t * t / 2);
    // Must precede SetPosition, since the direction is taken from the old place to the new one.
    Owner().LookAt(place);
    Owner().SetPosition(place);
    if (t >= mTotalMoveTime) Arrive(mTrailTime);
}

void BulletController::Arrive(float secondsUntilDespawn) {
    Owner().SetPosition(TargetPosition);
    mIsMoving = false;
    SetShown(BulletObject, false);
    PooledEffects::Despawn(&Owner(), secondsUntilDespawn);
    // Called last, when the shell is already at rest; a listener that fires it again would
    // otherwise have its new state overwritten.
    std::exchange(mOnLifeTimeEndListener, nullptr)();
}

void MissileController::Awake() {
    BulletController::Awake();
    mParticleTrails = ParticlesBelow(TrailObject);
}

void MissileController::Shoot(const BulletInfo& info, const MissileMoveConfig& config,
                              Callback<void()> onLifeTimeEndCallback) {
    mFlyType = config.FlyType;
    if (mFlyType == EMissileFlyType::Parabola)
        return InitParabolaMove(info, config, config.ParabolaMoveParameter, std::move(onLifeTimeEndCallback));
    BeginFlight(info, std::move(onLifeTimeEndCallback));
    if (mFlyType == EMissileFlyType::StraightForward) InitStraightForwardMove(config, config.StraightForwardParameter);
    else if (mFlyType == EMissileFlyType::Homing) InitHomingMissile(config, config.HomingMoveParameter);
    else return Arrive(0);
    IsAlive = true;
    SetTrailParticleEmission(true);
}

void MissileController::InitStraightForwardMove(const ProjectileMoveConfigBase& config,
                                                const StraightForwardMoveParameter& straight) {
    // Speeds up the clock in Update instead of shortening the times below.
    mPace = ExtraShotSpeed();
    mStartDir = Normalized(TargetPosition - mStartPos);
    Owner().SetRotation(LookRotation(mStartDir));
    mVelocity = straight.StartSpeed;
    mAcc = straight.Accelerate;
    mVelocityMax = config.ProjectileSpeed;
    // Start speed 20, acceleration 40 and limit 100 give 2 seconds and 120 units. A target 40
    // units away is reached in 1 second while still accelerating; one 220 units away takes 2 + 1
    // seconds.
    mMaxAccTime = mAcc == 0 ? 0 : std::max(0.0f, (mVelocityMax - mVelocity) / mAcc);
    mMaxAccDistance = mVelocity * mMaxAccTime + mAcc * mMaxAccTime * mMaxAccTime / 2;
    const float distance = glm::distance(mStartPos, TargetPosition);
    mTotalMoveTime = mMaxAccTime > 0 && mMaxAccDistance >= distance
                         ? (std::sqrt(mVelocity * mVelocity + 2 * mAcc * distance) - mVelocity) / mAcc
                         : mMaxAccTime + (distance - mMaxAccDistance) / mVelocityMax;
}

Vector3 MissileController::LaunchDirection(const Vector2& randomAngle) const {
    const Vector3 forward = Owner().Forward();
    if (randomAngle.y <= 0.0001f) return forward;
    Random& random = Random::Instance();
    // A roll around forward keeps the axis at right angles to it, so the tilt below can go to any
    // side.
    const Vector3 axis = glm::angleAxis(glm::radians(random.Range(-180.0f, 180.0f)), forward) * Owner().Right();
    return glm::angleAxis(glm::radians(random.Range(randomAngle.x, randomAngle.y)), axis) * forward;
}

void MissileController::InitHomingMissile(const ProjectileMoveConfigBase& config, const HomingMoveParameter& homing) {
    // The times below are already divided by the extra speed, so the clock runs normally.
    mPace = 1;
    const float speed = homing.StartSpeed > 0.0001f ? homing.StartSpeed : config.ProjectileSpeed;
    const Vector3 launch = LaunchDirection(homing.RandomAngle) * speed;
    const float distance = glm::distance(mStartPos, TargetPosition);
    const float delay =
        homing.ForwardDelayTime + Random::Instance().Range(-homing.ForwardDelayRandom, homing.ForwardDelayRandom);
    // Without a configured time, uses the distance over the mean of both speeds: 300 units at 50
    // and 100 take 4 seconds.
    const float predicted =
        config.PredictedMoveTime() > 0 ? config.PredictedMoveTime() : 2 * distance / (speed + config.ProjectileSpeed);
    const float homingTime = std::max(predicted / ExtraShotSpeed(), kShortestFlight);
    mForwardMoveDelayTime = std::max(0.0f, delay) / ExtraShotSpeed();
    mTotalMoveTime = mForwardMoveDelayTime + homingTime;

    mStartDir = Normalized(TargetPosition - mStartPos);
    const Vector3 along = mStartDir * glm::dot(launch, mStartDir), across = launch - along;
    mVelocity = glm::length(along);
    mVelocityVertical = glm::length(across);
    mVerticalDir = Normalized(across);
    // Makes the missile cover the distance in homingTime: 300 units from speed 50 in 4 seconds
    // need 12.5.
    mAcc = 2 * (distance - mVelocity * homingTime) / (homingTime * homingTime);
    // Brings the sideways offset back to 0 at the end: speed 20 over 4 seconds gives -10, with a
    // widest offset of 20 after 2 seconds.
    mAccVertical = -2 * mVelocityVertical / mTotalMoveTime;
}

void MissileController::Update() {
    if (mFlyType == EMissileFlyType::Parabola) return BulletController::Update();
    if (!mIsMoving) return;
    mMoveTime = std::min(mMoveTime + Frame::Instance().deltaTime * mPace, mTotalMoveTime);
    mFlyType == EMissileFlyType::Homing ? FlyHoming() : FlyStraight();
    if (mMoveTime < mTotalMoveTime) return;
    SetTrailParticleEmission(false);
    IsAlive = false;
    Arrive(2 * mTrailTime);
}

void MissileController::FlyStraight() {
    const float t = mMoveTime;
    const float covered =
        t <= mMaxAccTime ? mVelocity * t + mAcc * t * t / 2 : mMaxAccDistance + mVelocityMax * (t - mMaxAccTime);
    Owner().SetPosition(mStartPos + mStartDir * covered);
}

// Until mForwardMoveDelayTime, the missile only moves sideways. After that, it also moves toward the target.
void MissileController::FlyHoming() {
    const float t = mMoveTime, homed = std::max(0.0f, t - mForwardMoveDelayTime);
    Owner().SetPosition(mStartPos + mStartDir * (mVelocity * homed + mAcc * homed * homed / 2) +
                        mVerticalDir * (mVelocityVertical * t + mAccVertical * t * t / 2));
    // Until homing starts, the missile keeps the rotation it was spawned with.
    if (homed > 0)
        Owner().SetRotation(LookRotation(mStartDir * (mAcc * homed + mVelocity) +
                                         mVerticalDir * (mAccVertical * t + mVelocityVertical)));
}

GATHERED(TextTypes& types) {
    types.AddComponent<BulletController>("BulletController");
    types.AddComponent<MissileController>("MissileController");
}
