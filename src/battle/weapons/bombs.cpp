/*
 * Moves two kinds of air-dropped weapons from release to target and reports each landing to the
 * launcher's callback. Each Shoot calls the base first, because the drop and forward times are
 * computed from the start and target positions it stores. Update then derives the position from
 * the elapsed time, so the path does not depend on the frame rate. At the end of the run the
 * object is handed back to its pool and the stored callback is called.
 */
#include "battle/weapons/bombs.h"

#include "base/gathered.h"
#include "engine/frame.h"

void AirStrikeBulletController::Shoot(Callback<void()> onLifeTimeEndCallback) {
    mOnLifeTimeEndListener = std::move(onLifeTimeEndCallback);
    mStartPos = Owner().Position();
    TargetPosition = BulletInfo.TargetPosition;
}

void BombController::Shoot(Callback<void()> onLifeTimeEndCallback) {
    AirStrikeBulletController::Shoot(std::move(onLifeTimeEndCallback));
    const float height = mStartPos.y - TargetPosition.y;
    // Solves height = gravity * t * t / 2 for t: 50 units at gravity 100 take 1 second. A target
    // level with or above the start counts as 1 unit below it, which keeps the time above zero.
    mTotalDropTime = std::sqrt(2 * (height > 0 ? height : 1) / BombDropGravity);
    mDropTime = 0;
    mIsDropping = true;
}

void BombController::OnClear() {
    if (TrailEffect) TrailEffect->Clear();
}

void BombController::Update() {
    if (!mIsDropping) return;
    mDropTime = std::min(mDropTime + Frame::Instance().deltaTime, mTotalDropTime);
    Fall(BombDropGravity, mDropTime);
    if (mDropTime < mTotalDropTime) return;
    mIsDropping = false;
    TellEnd();
    PooledEffects::Despawn(&Owner());
}

void DropAndForwardBombController::Shoot(Callback<void()> onLifeTimeEndCallback) {
    AirStrikeBulletController::Shoot(std::move(onLifeTimeEndCallback));
    SetShown(BombModel, true);
    SetShown(TrailEffect, false);
    mCurrentLifeTime = 0;
    mIsForwarding = false;
    mIsDropping = DropToWater || DroppingTime > 0.01f;
    mTotalDropTime = DroppingTime;
    mForwardStartPos = mStartPos;
    if (DropToWater) {
        mTotalDropTime = std::sqrt(std::max(0.0f, mStartPos.y - DROP_TO_WATER_HEIGHT) * 2 / DropGravity);
        mForwardStartPos.y = TargetPosition.y = DROP_TO_WATER_HEIGHT;
    } else if (mIsDropping) {
        mForwardStartPos.y -= DropGravity * DroppingTime * DroppingTime / 2;
    }
    mTotalForwardTime = glm::distance(mForwardStartPos, TargetPosition) / ForwardSpeed / ExtraShotSpeed();
    if (!mIsDropping) BeginForwarding();
}

void DropAndForwardBombController::BeginForwarding() {
    mIsDropping = false;
    mIsForwarding = true;
    Owner().SetPosition(mForwardStartPos);
    Owner().LookAt(TargetPosition);
    SetShown(TrailEffect, true);
    SetEmission(TrailParticles, true);
}

void DropAndForwardBombController::Update() {
    if (!mIsDropping && !mIsForwarding) return;
    mCurrentLifeTime += Frame::Instance().deltaTime;
    if (mIsDropping) return mCurrentLifeTime < mTotalDropTime ? Fall(DropGravity, mCurrentLifeTime) : BeginForwarding();

    // The clock keeps running from Shoot, so the drop time is subtracted. With a forward time of 0
    // the test below fails at once, and the division is not reached.
    const float run = std::max(0.0f, mCurrentLifeTime - mTotalDropTime);
    if (run < mTotalForwardTime)
        return Owner().SetPosition(glm::mix(mForwardStartPos, TargetPosition, run / mTotalForwardTime));
    Owner().SetPosition(TargetPosition);
    mIsForwarding = false;
    SetShown(BombModel, false);
    SetEmission(TrailParticles, false);
    // The object outlives its hidden model so that the trail can fade.
    PooledEffects::Despawn(&Owner(), TRAIL_FADE_TIME);
    TellEnd();
}

GATHERED(TextTypes& types) {
    types.AddComponent<BombController>("BombController");
    types.AddComponent<DropAndForwardBombController>("DropAndForwardBombController");
}
