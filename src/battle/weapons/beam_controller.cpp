/*
 * Plays beams as a chain of timed steps: delay, charge, fade in, hold, fade out and finish. Each
 * group of lines runs its own chain, and BeamController starts all groups together and reports the
 * end when the last one has finished. The pending steps of a group are bound to its mSteps object,
 * so replacing that object cancels them. Update moves the target point and redraws the lines
 * toward it, independently of the step that a group is in.
 */
#include "battle/weapons/beam_controller.h"

#include "base/gathered.h"
#include "battle/rules/batch.h"
#include "engine/frame.h"
#include "engine/tween.h"

void SkillEffectControllerBase::Update() {
    if (UnderParent || !FollowParent || !Parent) return;
    Owner().SetPosition(Parent->Position());
    Owner().SetRotation(Parent->Rotation());
}

void LineRenderController::SetShown(bool isShown) {
    if (Line) Line->Owner().SetActive(isShown);
}

void LineRenderController::SetStrength(float share) {
    mLengthPercent = share;
    if (Line) Line->widthMultiplier = Width * share;
}

void LineRenderController::Update(const Vector3& target, float seconds) {
    static const int kTexture = ShaderPropertyId("_MainTex");
    if (!Line) return;
    Line->worldSpace = false;
    // The points are in the line's own space and begin at its origin. At a strength of 0.5 the
    // beam reaches half the way to the target, so it grows out of the muzzle while it fades in.
    Line->points = {Vector3(0), Line->Owner().PointToLocal(target) * mLengthPercent};
    if (!UVAnim) return;
    // Keeps only the fraction, because the texture repeats and a growing offset would lose
    // precision.
    mUVOffset = std::fmod(mUVOffset - seconds * UVSpeed, 1.0f);
    Line->OwnMaterial().SetTextureOffset(kTexture, {mUVOffset, 0});
}

void LineRendersController::Initialize() {
    mChargingParticles = ParticlesBelow(ChargingEffect);
    mShootingParticles = ParticlesBelow(ShootingEffect);
    mHitParticles = ParticlesBelow(HitEffect);
    // Has to follow the lines above, because it switches the emission of the charging particles.
    Reset();
}

void LineRendersController::Reset() {
    mSteps = std::make_shared<Tracked>();
    mWaitsForStop = false;
    for (LineRenderController& line : LineRenderers) {
        line.SetStrength(0);
        line.SetShown(false);
    }
    HideCharge();
    SetShown(ShootingEffect, false);
    SetShown(HitEffect, false);
}

void LineRendersController::After(float seconds, Step step) {
    // Bound to the mSteps object of this moment, so a later Reset or Stop cancels the call. A
    // higher shot speed shortens the wait: 1 s becomes 0.5 s at 2.
    DelayedCall(seconds / ExtraShotSpeed(), Guard(mSteps.get(), [this, step] { (this->*step)(); }));
}

void LineRendersController::Fade(float from, float to, float seconds, Step then) {
    TweenValue(from, to, seconds / ExtraShotSpeed(),
               Guard(mSteps.get(),
                     [this](float share) {
                         for (LineRenderController& line : LineRenderers) line.SetStrength(share);
                     }))
        .OnComplete(Guard(mSteps.get(), [this, then] { (this->*then)(); }));
}

void LineRendersController::Start(bool autoFinish, Callback<void()> onFinished) {
    mAutoFinish = autoFinish;
    mWaitsForStop = !autoFinish;
    mOnFinishedCallback = std::move(onFinished);
    DelayTime > 0.001f ? After(DelayTime, &LineRendersController::Charge) : Charge();
}

void LineRendersController::Charge() {
    // Without a charge the beam starts at once, and ShootTime is not waited for.
    if (ChargingTime <= 0 || !ChargingEffect) return FadeIn();
    ChargingEffect->SetActive(true);
    After(ChargingTime, &LineRendersController::EndCharge);
    // Both waits begin now, so ShootTime counts from the start of the charge. With a ChargingTime
    // of 1 s and a ShootTime of 0.8 s, the beam appears 0.2 s before the charge begins to fade.
    After(ShootTime, &LineRendersController::FadeIn);
}

void LineRendersController::EndCharge() {
    // Only stops new particles. Those in the air get ChargingFadeTime to die out before the object
    // is hidden.
    SetEmission(mChargingParticles, false);
    After(ChargingFadeTime, &LineRendersController::HideCharge);
}

void LineRendersController::HideCharge() {
    SetShown(ChargingEffect, false);
    // Switched on again while hidden, so that the next charge emits from its start.
    SetEmission(mChargingParticles, true);
}

void LineRendersController::FadeIn() {
    SetShown(ShootingEffect, true);
    SetEmission(mShootingParticles, true);
    for (LineRenderController& line : LineRenderers) line.SetShown(true);
    Fade(0, 1, FadeInTime, &LineRendersController::Hold);
}

void LineRendersController::Hold() {
    SetShown(HitEffect, true);
    SetEmission(mHitParticles, true);
    // Without mAutoFinish the chain rests here until Stop continues it.
    if (mAutoFinish) After(Duration, &LineRendersController::FadeOut);
}

void LineRendersController::Stop() {
    // Does nothing for a group that ends by itself, for one that was not started, or on a second
    // call.
    if (!std::exchange(mWaitsForStop, false)) return;
    mSteps = std::make_shared<Tracked>();  // cancels the steps that have not started yet
    // The cancelled steps may include the one that hides the charge, so it is done here.
    HideCharge();
    FadeOut();
}

void LineRendersController::FadeOut() {
    SetEmission(mShootingParticles, false);
    SetEmission(mHitParticles, false);
    Fade(1, 0, FadeOutTime, &LineRendersController::Finish);
}

void LineRendersController::Finish() {
    SetShown(ShootingEffect, false);
    SetShown(HitEffect, false);
    for (LineRenderController& line : LineRenderers) line.SetShown(false);
    // The field is emptied before the call, so a callback that starts the next shot can store a
    // new one without losing it.
    std::exchange(mOnFinishedCallback, nullptr)();
}

void LineRendersController::Update(const Vector3& target, float seconds) {
    if (HitEffect) HitEffect->SetPosition(target);
    for (LineRenderController& line : LineRenderers) line.Update(target, seconds);
}

void BeamController::Awake() {
    for (LineRendersController& group : LineRenderControllerList) group.Initialize();
}

void BeamController::StartShoot(const Vector3& targetPosition, const Vector3& forwardSpeed,
                                Callback<void()> onFinished) {
    // An interrupted shot still reports its end. Its callback is called last, when the new shot is
    // fully set up, so it may even start another one.
    const Callback<void()> interrupted = std::exchange(mOnFinishedCallback, std::move(onFinished));
    mTargetPos = targetPosition;
    mTargetMoveSpeed = forwardSpeed;
    Batch groups;
    for (LineRendersController& group : LineRenderControllerList) {
        group.Reset();
        // Points the lines at the new target before they are shown, without moving the texture.
        group.Update(mTargetPos, 0);
        group.Start(AutoFinish, groups.Join());
    }
    groups.Then(Guard(this, [this] { std::exchange(mOnFinishedCallback, nullptr)(); }));
    interrupted();
}

void BeamController::StartShoot(float length, Callback<void()> onFinished) {
    StartShoot(Owner().Position() + Owner().Forward() * length, Vector3(0), std::move(onFinished));
}

void BeamController::StopShoot() {
    for (LineRendersController& group : LineRenderControllerList) group.Stop();
}

float BeamController::HitDelayTime() const {
    float longest = 0;
    // ChargingTime is left out, because ShootTime already runs from the start of the charge. A
    // group with 0.2, 0.5, 0.1 and 1 s gives 1.8 s.
    for (const LineRendersController& group : LineRenderControllerList)
        longest = std::max(longest, group.DelayTime + group.ShootTime + group.FadeInTime + group.Duration);
    return longest;
}

void BeamController::TriggerEffectStart() {
    // The beam then holds until StopShoot is called.
    AutoFinish = false;
    StartShoot(TotalLength, nullptr);
}

void BeamController::TriggerEffectOnce() {
    AutoFinish = true;
    StartShoot(TotalLength, nullptr);
}

void BeamController::Update() {
    SkillEffectControllerBase::Update();
    const float seconds = Frame::Instance().deltaTime;
    // Moved before the groups are updated, so that lines and hit effect use this frame's target.
    mTargetPos += mTargetMoveSpeed * seconds;
    for (LineRendersController& group : LineRenderControllerList) group.Update(mTargetPos, seconds);
}

GATHERED(TextTypes& types) {
    types.AddComponent<BeamController>("BeamController");
    types.AddComponent<SkillEffectControllerBase>("SkillEffectControllerBase");
}
