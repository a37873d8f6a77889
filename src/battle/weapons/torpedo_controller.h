// A torpedo, which dives and moves under water to the point selected by the rules.
#pragma once

#include "battle/data/projectile_move_configs.h"
#include "battle/rules/ship_view.h"
#include "battle/weapons/pooled_effects.h"
#include "engine/render/particle_system.h"

class TorpedoController : public Component {
public:
    static constexpr float DIVING_HEIGHT = -0.5f;

    Ref<SceneObject> TorpedoModel;
    Ref<SceneObject> TorpedoMoveEffect;  // wake of the torpedo, after its dive
    ParticleSystems TrailParticles;
    FIELDS(TorpedoModel, TorpedoMoveEffect, TrailParticles)

    Vector3 TargetPosition{0};

    void Shoot(const BulletInfo& info, const TorpedoMoveConfig& config, Callback<void()> onLifeTimeEndCallback);

    void Update() override;

private:
    enum class TorpedoState { None, Dropping, Diving, Moving };

    void Enter(TorpedoState state);
    void RunTo(float secondsInWater);
    void Hit();

    Callback<void()> mOnLifeTimeEndListener;
    TorpedoState mState = TorpedoState::None;
    float mStateTime = 0;
    float mTotalDroppingTime = 0, mTotalDiveTime = 0, mTotalMoveTime = 0;
    Vector3 mDroppingStartPosition{0}, mDroppingEndPosition{0};
};
