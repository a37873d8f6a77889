// Emissions that repeat at a moving place, such as a funnel. Their owner calls Update in every frame.
#pragma once

#include "battle/presentation/shared_emitters.h"

class AssetLoadKit;

// Of a whole effect. Without an emitter it keeps its time and calls back, but shows nothing.
class ParticleLoopEmitter : public Tracked {
public:
    bool IsPlaying = false;
    float EmitTime = 0;  // seconds between two emissions
    float CurrentTime = 0;
    Callback<void()> OnEmit;  // after each

    // With the battle's shared emitter; or, in the lobby, with one of its own.
    void InitializeGlobalEmitter(const std::string& particlePrefabPath, SceneObject* targetTrans,
                                 Callback<void()> onLoaded);
    void InitializeTempEmitter(AssetLoadKit& loader, const std::string& particlePrefabPath, SceneObject* targetTrans,
                               Callback<void()> onLoaded);
    void Dispose();

    float MaxEmitRate() const { return mEmitter ? mEmitter->MaxEmitRate : 0; }
    void SetEmitRate(float rate) { EmitTime = rate > 0 ? 1 / rate : 1; }

    void Play(float emitRate, Callback<void()> onEmitCallback);
    void Stop();
    void Pause() { IsPlaying = false; }
    void Resume() { IsPlaying = true; }
    void Update(float deltaTime);  // a long frame emits several times

private:
    Ref<ParticleEffectsEmitter> mEmitter;
    Ref<SceneObject> mTargetTransform, mTempLocalEmitter;
};
