// Moves shells and missiles to their target positions.
#pragma once

#include "battle/data/projectile_move_configs.h"
#include "battle/rules/ship_view.h"
#include "battle/weapons/pooled_effects.h"

class TrailRenderer;

// An aircraft or missile at which anti-air guns shoot.
class AntiAirTarget : public Component {
public:
    bool IsAlive = false;
};

class BulletController : public AntiAirTarget {
public:
    Ref<SceneObject> BulletObject;  // the model, visible while flying
    float TrailTime = 0;            // seconds that the trail stays visible; ignored if there is a trail renderer
    FIELDS(BulletObject, TrailTime)

    Vector3 TargetPosition{0};

    void Shoot(const BulletInfo& info, const GunBulletMoveConfig& config, Callback<void()> onLifeTimeEndCallback);

    void Awake() override;
    void Update() override;

protected:
    void InitParabolaMove(const BulletInfo& info, const ProjectileMoveConfigBase& config,
                          const ParabolaMoveParameter& parabola, Callback<void()> onLifeTimeEndCallback);
    void BeginFlight(const BulletInfo& info, Callback<void()> onLifeTimeEndCallback);
    void Arrive(float secondsUntilDespawn);

    static constexpr float kShortestFlight = 0.01f;

    float mTrailTime = 0;
    bool mIsMoving = false;
    float mMoveTime = 0, mTotalMoveTime = 0;
    Vector3 mStartPos{0};

private:
    Ref<TrailRenderer> mTrailRenderer;
    Callback<void()> mOnLifeTimeEndListener;
    Vector3 mMoveHorizontalDir{0};
    float mStartHorizontalVelocity = 0, mStartVerticalVelocity = 0, mDrag = 0, mGravity = 0;
};

class MissileController : public BulletController {
public:
    Ref<SceneObject> TrailObject;
    FIELDS_AND_BASE(BulletController, TrailObject)

    void Shoot(const BulletInfo& info, const MissileMoveConfig& config, Callback<void()> onLifeTimeEndCallback);
    void SetTrailParticleEmission(bool isOn) { SetEmission(mParticleTrails, isOn); }

    void Awake() override;
    void Update() override;

private:
    void InitStraightForwardMove(const ProjectileMoveConfigBase& config, const StraightForwardMoveParameter& straight);
    void InitHomingMissile(const ProjectileMoveConfigBase& config, const HomingMoveParameter& homing);
    Vector3 LaunchDirection(const Vector2& randomAngle) const;
    void FlyStraight();
    void FlyHoming();

    EMissileFlyType mFlyType = EMissileFlyType::StraightForward;
    ParticleSystems mParticleTrails;
    float mPace = 1;                        // speed factor of the flight; normally 1
    Vector3 mStartDir{0}, mVerticalDir{0};  // unit vectors: to the target, and perpendicular to mStartDir
    float mVelocity = 0, mAcc = 0;          // speed and acceleration toward the target
    float mVelocityMax = 0, mMaxAccTime = 0, mMaxAccDistance = 0;  // limits for the acceleration of straight missiles
    float mVelocityVertical = 0, mAccVertical = 0, mForwardMoveDelayTime = 0;  // for homing missiles
};
