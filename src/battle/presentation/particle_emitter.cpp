/*
 * Emits particles by hand with the settings of a particle system. Init must come first and copies
 * the settings once, so later changes to the system need another Init. Emit samples delay and
 * speed once per call, but lifetime and size anew for each burst.
 */
#include "battle/presentation/particle_emitter.h"

#include "engine/random.h"
#include "engine/tween.h"

namespace {

float SampleRange(const Range& range) {
    if (range.IsConstant()) return range.most;
    const float value = Random::Instance().Value();
    return range.At(value, value);
}

}  // namespace

void ParticleEmitter::Init(ParticleSystem& ps) {
    mParticleSys = &ps;
    ps.worldSpace = true;
    const Pixel color(ps.startColor);
    mParams.color = Color{color.r / 255.0f, color.g / 255.0f, color.b / 255.0f, color.a / 255.0f};
    mLifeTimeCurve = ps.startLifetime;
    mSizeCurve = ps.startSize;
    mSpeedCurve = ps.startSpeed;
    mDelayTimeCurve = ps.startDelay;
    mBurstList = ps.bursts;
}

void ParticleEmitter::Emit(const Vector3& pos, float lifetimeScale, float sizeScale) {
    if (!mParticleSys || !mParticleSys->Owner().IsActive()) return;
    mParams.position = pos;
    const float delay = SampleRange(mDelayTimeCurve);
    if (OverrideVelocity) mParams.velocity = mDir * SampleRange(mSpeedCurve);
    const auto emit = [&](float time, int count) {
        mParams.lifetime = SampleRange(mLifeTimeCurve) * lifetimeScale;
        mParams.size = SampleRange(mSizeCurve) * sizeScale;
        // Both times add up: a delay of 0.2 and a burst at 0.5 emit after 0.7 seconds.
        Emit(delay + time, count);
    };
    for (const ParticleBurst& burst : mBurstList) emit(burst.time, static_cast<int>(burst.count));
    // Without bursts, a call emits a single particle.
    if (mBurstList.empty()) emit(0, 1);
}

void ParticleEmitter::Emit(float delayTime, int count) {
    ParticleSystem* const system = mParticleSys;
    if (!system) return;
    if (delayTime <= 0) return system->Emit(count, mParams);
    // Later calls overwrite mParams before the delay ends, so the delayed call needs its own copy.
    ParticleSystem::Start kept = mParams;
    kept.rotation = system->Owner().Rotation();
    DelayedCall(delayTime, Guard(system, [system, count, kept] { system->Emit(count, kept); })).SetRealTime();
}
