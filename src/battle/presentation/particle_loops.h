// Emits particles from a moving object, such as a ship's funnel. Call Update every frame.
#pragma once

#include "battle/presentation/shared_emitters.h"

class AssetLoadKit;

// Emits an effect and calls OnEmit at regular intervals. The effect is optional.
class ParticleLoopEmitter : public Tracked {
public:
    bool IsPlaying = false;
    float EmitTime = 0;  // seconds between emissions
    float CurrentTime = 0;
    Callback<void()> OnEmit;

    // Uses the battle's shared emitter.
    void InitializeGlobalEmitter(const std::string& particlePrefabPath, SceneObject* targetTrans,
                                 Callback<void()> onLoaded);
    // Creates an emitter for this object alone, for use in the lobby.
    void InitializeTempEmitter(AssetLoadKit& loader, const std::string& particlePrefabPath, SceneObject* targetTrans,
                               Callback<void()> onLoaded);
    void Dispose();

    float MaxEmitRate() const { return mEmitter ? mEmitter->MaxEmitRate : 0; }
    void SetEmitRate(float rate) { EmitTime = rate > 0 ? 1 / rate : 1; }

    void Play(float emitRate, Callback<void()> onEmitCallback);
    void Stop();
    void Pause() { IsPlaying = false; }
    void Resume() { IsPlaying = true; }
    void Update(float deltaTime);  // may emit several times after a long frame

private:
    Ref<ParticleEffectsEmitter> mEmitter;
    Ref<SceneObject> mTargetTransform, mTempLocalEmitter;
};
