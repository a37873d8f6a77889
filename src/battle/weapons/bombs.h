// Bombs and torpedoes dropped by aircraft.
#pragma once

#include "battle/rules/ship_view.h"
#include "battle/weapons/pooled_effects.h"
#include "engine/render/particle_system.h"
#include "engine/render/strips.h"

class AirStrikeBulletController : public Component {
public:
    ::BulletInfo BulletInfo;  // set before the drop
    // Shoot overwrites this from BulletInfo; with DropToWater its height is then replaced by
    // DROP_TO_WATER_HEIGHT.
    Vector3 TargetPosition{0};

    virtual void Shoot(Callback<void()> onLifeTimeEndCallback);
    virtual void InitOnAwake() {}
    // Called by the launcher after spawning and before Shoot, so that a reused bomb can drop the
    // trail of its last flight.
    virtual void OnClear() {}

    void Awake() override { InitOnAwake(); }

protected:
    // Empties the field before calling, so a listener that fires this object again can store a new
    // callback without losing it.
    void TellEnd() { std::exchange(mOnLifeTimeEndListener, nullptr)(); }
    // Computed from mStartPos rather than from the last frame, so errors do not add up: at gravity
    // 100, 0.2 seconds give a fall of 2 units.
    void Fall(float gravity, float seconds) {
        Owner().SetPosition(mStartPos - kUp * (gravity * seconds * seconds / 2));
    }

    Vector3 mStartPos{0};

private:
    Callback<void()> mOnLifeTimeEndListener;
};

// Falls vertically to the height of its target.
class BombController : public AirStrikeBulletController {
public:
    float BombDropGravity = 100;
    Ref<TrailRenderer> TrailEffect;
    FIELDS(BombDropGravity, TrailEffect)

    void Shoot(Callback<void()> onLifeTimeEndCallback) override;
    void OnClear() override;

    void Update() override;

private:
    bool mIsDropping = false;
    float mDropTime = 0, mTotalDropTime = 0;
};

// Falls for DroppingTime, or into the water if DropToWater is set, then moves forward to its target.
class DropAndForwardBombController : public AirStrikeBulletController {
public:
    static constexpr float DROP_TO_WATER_HEIGHT = -0.5f, TRAIL_FADE_TIME = 2;

    float ForwardSpeed = 50, DropGravity = 100;
    bool DropToWater = false;
    float DroppingTime = 0.2f;
    Ref<SceneObject> BombModel, TrailEffect;
    ParticleSystems TrailParticles;
    FIELDS(ForwardSpeed, DropGravity, DropToWater, DroppingTime, BombModel, TrailEffect, TrailParticles)

    void Shoot(Callback<void()> onLifeTimeEndCallback) override;
    bool IsForwarding() const { return mIsForwarding; }

    void Update() override;

private:
    void BeginForwarding();

    bool mIsDropping = false, mIsForwarding = false;
    // mCurrentLifeTime counts from Shoot through both phases; the other two are the lengths of the
    // phases in seconds.
    float mCurrentLifeTime = 0, mTotalDropTime = 0, mTotalForwardTime = 0;
    Vector3 mForwardStartPos{0};
};
