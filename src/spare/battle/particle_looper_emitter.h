// Emits particles at a constant rate, at most once per update. The owner must call Update.
#pragma once

#include "battle/presentation/particle_emitter.h"
#include "engine/scene/scene_object.h"

class ParticleLooperEmitter {
public:
    Vector3 Offset{0};

    void Init(SceneObject* trans, ParticleSystem* ps, float delayTime);
    void Reset();
    void SetRate(float rate) { mInterval = 1 / rate; }
    void Update(float deltaTime);

    bool OverrideVelocity() const { return mEmitter.OverrideVelocity; }
    void SetOverrideVelocity(bool overrides) { mEmitter.OverrideVelocity = overrides; }
    void UpdateDir(const Vector3& dir) { mEmitter.UpdateDir(dir); }
    void UpdateLifeTime(const Range& curve) { mEmitter.UpdateLifeTime(curve); }
    void UpdateStartSize(const Range& curve) { mEmitter.UpdateStartSize(curve); }

private:
    void EmitOnce();

    ParticleEmitter mEmitter;
    Ref<SceneObject> mTrans;
    float mDelayTime = 0, mCurrentDelayTime = 0, mInterval = 0, mCurrentTime = 0;
};
