// Effects that can be started and stopped, such as the beam.
#pragma once

#include "battle/weapons/pooled_effects.h"
#include "engine/render/strips.h"

class SkillEffectControllerBase : public Component {
public:
    Ref<SceneObject> Parent;
    bool UnderParent = false, FollowParent = false;

    virtual void TriggerEffectStart() {}
    virtual void TriggerEffectEnd() {}
    virtual void TriggerEffectOnce() {}
    virtual void SkillEffectFinish() {}

    void Update() override;
};

class LineRenderController {
public:
    Ref<LineRenderer> Line;
    float Width = 0.5f;
    bool UVAnim = true;
    float UVSpeed = 1;
    FIELDS(Line, Width, UVAnim, UVSpeed)

    void SetShown(bool isShown);
    void SetStrength(float share);  // 0: the beam has no length and width, 1: full size
    float LineLength() const { return mLengthPercent; }
    void Update(const Vector3& target, float seconds);

private:
    float mLengthPercent = 0, mUVOffset = 0;
};

// Lines that appear and disappear together, after an optional charging effect.
class LineRendersController {
public:
    float DelayTime = 0;
    std::vector<LineRenderController> LineRenderers;
    Ref<SceneObject> ChargingEffect;
    float ChargingTime = 0, ChargingFadeTime = 0;
    Ref<SceneObject> ShootingEffect, HitEffect;
    float ShootTime = 1;  // seconds from the start of charging to the start of the beam
    float FadeInTime = 0.2f, FadeOutTime = 0.2f, Duration = 2;
    FIELDS(DelayTime, LineRenderers, ChargingEffect, ChargingTime, ChargingFadeTime, ShootingEffect, HitEffect,
           ShootTime, FadeInTime, FadeOutTime, Duration)

    void Initialize();
    void Reset();
    void Start(bool autoFinish, Callback<void()> onFinished);
    void Stop();  // ignored if Start was called with autoFinish
    void Update(const Vector3& target, float seconds);

private:
    using Step = void (LineRendersController::*)();
    void After(float seconds, Step step);
    void Fade(float from, float to, float seconds, Step then);

    void Charge();
    void EndCharge();
    void HideCharge();
    void FadeIn();
    void Hold();
    void FadeOut();
    void Finish();

    std::shared_ptr<Tracked> mSteps;
    bool mWaitsForStop = false, mAutoFinish = false;
    Callback<void()> mOnFinishedCallback;
    ParticleSystems mChargingParticles, mShootingParticles, mHitParticles;
};

class BeamController : public SkillEffectControllerBase {
public:
    bool AutoFinish = false;  // if false, the beam stays until it is stopped
    float TotalLength = 10;   // length of beams that TriggerEffectStart and TriggerEffectOnce fire
    std::vector<LineRendersController> LineRenderControllerList;
    FIELDS(AutoFinish, TotalLength, LineRenderControllerList)

    // Calls back when all lines have faded, or when the beam is fired again.
    void StartShoot(const Vector3& targetPosition, const Vector3& forwardSpeed, Callback<void()> onFinished);
    void StartShoot(float length, Callback<void()> onFinished);
    void StopShoot();
    float HitDelayTime() const;  // seconds at normal battle speed

    void TriggerEffectStart() override;
    void TriggerEffectEnd() override { StopShoot(); }
    void TriggerEffectOnce() override;

    void Awake() override;
    void Update() override;

private:
    Vector3 mTargetPos{0}, mTargetMoveSpeed{0};
    Callback<void()> mOnFinishedCallback;
};
