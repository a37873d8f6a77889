/*
 * Turns frame time into emissions at a fixed interval, at the target's current position and
 * rotation. An Initialize method stores the target and gets an emitter asynchronously, Play sets
 * the rate and the callback, and Update does the emitting. The timer doesn't depend on the
 * emitter, so OnEmit is also called while the effect is still loading.
 */
#include "battle/presentation/particle_loops.h"

#include "framework/assets/asset_load_kit.h"

void ParticleLoopEmitter::InitializeGlobalEmitter(const std::string& particlePrefabPath, SceneObject* targetTrans,
                                                  Callback<void()> onLoaded) {
    // An empty path leaves the target unset and onLoaded uncalled.
    if (particlePrefabPath.empty()) return;
    mTargetTransform = targetTrans;
    const auto take = [this, onLoaded](ParticleEffectsEmitter* emitter) {
        mEmitter = emitter;
        onLoaded();
    };
    GlobalParticleEmitterManager::SpawnEmitterAsync(particlePrefabPath, nullptr, Guard(this, take));
}

void ParticleLoopEmitter::InitializeTempEmitter(AssetLoadKit& loader, const std::string& particlePrefabPath,
                                                SceneObject* targetTrans, Callback<void()> onLoaded) {
    if (particlePrefabPath.empty()) return;
    mTargetTransform = targetTrans;
    const auto make = [this, onLoaded](Prefab* prefab) {
        if (!prefab || !mTargetTransform) return;  // the prefab is missing, or the emitter was disposed
        SceneObject& own = SceneObject::Instantiate(*prefab->root, Vector3(0), kNoRotation);
        own.SetParent(mTargetTransform, KeepPlace::World);
        mTempLocalEmitter = &own;
        mEmitter = own.GetComponent<ParticleEffectsEmitter>();
        onLoaded();
    };
    loader.LoadPrefab(particlePrefabPath, Guard(this, make));
}

void ParticleLoopEmitter::Dispose() {
    Stop();
    OnEmit = nullptr;
    mEmitter = nullptr;
    mTargetTransform = nullptr;
    // Only an object made by InitializeTempEmitter is destroyed; a shared emitter stays for its
    // other users.
    if (SceneObject* own = std::exchange(mTempLocalEmitter, nullptr)) own->Destroy();
}

void ParticleLoopEmitter::Play(float emitRate, Callback<void()> onEmitCallback) {
    CurrentTime = 0;
    IsPlaying = true;
    SetEmitRate(emitRate);
    OnEmit = std::move(onEmitCallback);
}

void ParticleLoopEmitter::Stop() {
    CurrentTime = 0;
    IsPlaying = false;
}

void ParticleLoopEmitter::Update(float deltaTime) {
    // An interval of 0 would keep the loop below from ending.
    if (!IsPlaying || EmitTime <= 0) return;
    CurrentTime += deltaTime;
    // Keeps the remainder: with EmitTime 0.5 and CurrentTime 1.2, it emits twice and carries over
    // 0.2.
    while (CurrentTime >= EmitTime) {
        CurrentTime -= EmitTime;
        if (mEmitter && mTargetTransform)
            mEmitter->Emit(mTargetTransform->Position(), mTargetTransform->Rotation(), 1, 1);
        OnEmit();
    }
}
