/*
 * Moves a torpedo through three states: it drops to its diving height, dives, and runs on to the
 * target. Shoot computes the length of each state in advance, Update advances the current one, and
 * Hit ends the run, reports it and returns the object to the pool. The torpedo follows this
 * timetable and tests for no collisions.
 */
#include "battle/weapons/torpedo_controller.h"

#include "base/gathered.h"
#include "engine/frame.h"

namespace {

constexpr float kWakeFadeTime = 2;

// Also returns 1 for a length of 0, which avoids a division by zero.
float ShareOfTime(float time, float whole) { return time < whole ? time / whole : 1; }

}  // namespace

void TorpedoController::Shoot(const BulletInfo& info, const TorpedoMoveConfig& config,
                              Callback<void()> onLifeTimeEndCallback) {
    mOnLifeTimeEndListener = std::move(onLifeTimeEndCallback);
    TargetPosition = AtHeight(info.TargetPosition, DIVING_HEIGHT);
    mDroppingStartPosition = Owner().Position();
    const Vector3 way = TargetPosition - mDroppingStartPosition, direction = Normalized(Flattened(way));
    Owner().SetRotation(LookRotation(direction));
    SetShown(TorpedoMoveEffect, false);
    SetShown(TorpedoModel, true);

    const float ratio = ExtraShotSpeed();
    mTotalDiveTime = config.TorpedoDiveDistance / config.ProjectileSpeed / ratio;
    mTotalDroppingTime = config.TorpedoDropTime / ratio;
    // Dropping and diving are taken out of the total flight time. A way of 100 at speed 10 lasts
    // 10 seconds; with a drop of 1 and a dive of 2, 7 remain. A short way leaves 0, but the drop
    // and dive still run in full.
    mTotalMoveTime =
        std::max(0.0f, glm::length(way) / config.ProjectileSpeed / ratio - mTotalDiveTime - mTotalDroppingTime);
    mDroppingEndPosition =
        AtHeight(mDroppingStartPosition + direction * config.TorpedoDropHorizontalDistance, DIVING_HEIGHT);
    Enter(TorpedoState::Dropping);
}

void TorpedoController::Enter(TorpedoState state) {
    mState = state;
    mStateTime = 0;
}

void TorpedoController::Update() {
    if (mState == TorpedoState::None) return;
    mStateTime += Frame::Instance().deltaTime;
    if (mState == TorpedoState::Dropping) {
        const float share = ShareOfTime(mStateTime, mTotalDroppingTime);
        // Squaring the share for the height makes the fall speed up: at half time the torpedo is
        // halfway along but only a quarter of the way down.
        Owner().SetPosition(
            glm::mix(mDroppingStartPosition, mDroppingEndPosition, Vector3(share, share * share, share)));
        if (share >= 1) Enter(TorpedoState::Diving);
    } else if (mState == TorpedoState::Diving) {
        // Capped at the end of the dive, because Moving counts again from 0 and continues from
        // that point.
        RunTo(std::min(mStateTime, mTotalDiveTime));
        if (mStateTime < mTotalDiveTime) return;
        Enter(TorpedoState::Moving);
        SetShown(TorpedoMoveEffect, true);
        SetEmission(TrailParticles, true);
    } else {
        RunTo(mTotalDiveTime + mStateTime);
        if (mStateTime >= mTotalMoveTime) Hit();
    }
}

void TorpedoController::RunTo(float secondsInWater) {
    Owner().SetPosition(
        glm::mix(mDroppingEndPosition, TargetPosition, ShareOfTime(secondsInWater, mTotalDiveTime + mTotalMoveTime)));
}

void TorpedoController::Hit() {
    // Stops Update first, since the object stays for another two seconds while its wake fades.
    Enter(TorpedoState::None);
    SetShown(TorpedoModel, false);
    SetEmission(TrailParticles, false);
    PooledEffects::Despawn(&Owner(), kWakeFadeTime);
    // The member is emptied before the call, so a new Shoot from inside the callback keeps its own
    // listener.
    std::exchange(mOnLifeTimeEndListener, nullptr)();
}

GATHERED(TextTypes& types) { types.AddComponent<TorpedoController>("TorpedoController"); }
