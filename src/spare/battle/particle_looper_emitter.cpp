#include "spare/battle/particle_looper_emitter.h"

void ParticleLooperEmitter::Init(SceneObject* trans, ParticleSystem* ps, float delayTime) {
    mCurrentTime = 0;
    mTrans = trans;
    if (!ps) return;
    mDelayTime = delayTime;
    SetRate(ps->rate);
    mEmitter = {};
    mEmitter.Init(*ps);
}

void ParticleLooperEmitter::Reset() {
    mCurrentDelayTime = mDelayTime;
    mCurrentTime = 0;
}

void ParticleLooperEmitter::EmitOnce() {
    if (mTrans) mEmitter.Emit(mTrans->Position() + Offset, 1, 1);
}

void ParticleLooperEmitter::Update(float deltaTime) {
    if (mCurrentDelayTime > 0) {
        mCurrentDelayTime -= deltaTime;
        if (mCurrentDelayTime > 0) return;
        EmitOnce();
        mCurrentTime -= mCurrentDelayTime;
        return;
    }
    mCurrentTime += deltaTime;
    if (mCurrentTime < mInterval) return;
    mCurrentTime -= mInterval;
    EmitOnce();
}
