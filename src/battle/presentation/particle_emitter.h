// Emits into one particle system at any place of the world, as the system would by itself at its own.
#pragma once

#include "engine/render/particle_system.h"

class ParticleEmitter {
public:
    void Init(ParticleSystem& ps);  // which lives in the world from now on

    void Emit(const Vector3& pos, float lifetimeScale, float sizeScale);  // its bursts; without any, one particle
    void Emit(float delayTime, int count);  // as the last emission was; the delay is real time

    bool OverrideVelocity = false;  // particles fly in the direction given here, not out of the shape
    void UpdateDir(const Vector3& dir) { mDir = dir; }
    void UpdateLifeTime(const Range& curve) { mLifeTimeCurve = curve; }
    void UpdateStartSize(const Range& curve) { mSizeCurve = curve; }

private:
    Ref<ParticleSystem> mParticleSys;
    ParticleSystem::Start mParams;
    Range mLifeTimeCurve, mSizeCurve, mDelayTimeCurve, mSpeedCurve;
    std::vector<ParticleBurst> mBurstList;
    Vector3 mDir{0};
};
