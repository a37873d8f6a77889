// Emits particles of one system anywhere in the world.
#pragma once

#include "engine/render/particle_system.h"

class ParticleEmitter {
public:
    void Init(ParticleSystem& ps);  // switches the system to world space

    // Emits the system's bursts, or one particle if it has none.
    void Emit(const Vector3& pos, float lifetimeScale, float sizeScale);
    void Emit(float delayTime, int count);  // at the place of the last emission, after delayTime real seconds

    bool OverrideVelocity = false;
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
