// Effects that many ships use all the time, such as smoke and flak. All ships share one object per template.
#pragma once

#include <unordered_map>

#include "battle/presentation/particle_emitter.h"

// Belongs on the root of a template for shared effects. Its particle systems only emit on request.
class ParticleEffectsEmitter : public Component {
public:
    float MaxEmitRate = 0;  // emissions per second of all users together; 0 for no limit
    FIELDS(MaxEmitRate)

    void Emit(const Vector3& pos, float lifetimeScale, float sizeScale);
    void Emit(const Vector3& pos, const Quaternion& rotation, float lifetimeScale, float sizeScale);

    void Awake() override;

private:
    struct SubParticle {
        Vector3 PosRelateToRoot{0};
        ParticleEmitter Emitter;
    };

    std::vector<SubParticle> mSubParticleList;
    float mEmitMaxInterval = 0, mLastEmitTime = 0;
};

class GlobalParticleEmitterManager : public Tracked {
public:
    static void sInitialize();                        // call when the battle scene starts
    static void sDispose();                           // call when leaving the battle scene
    static GlobalParticleEmitterManager* Instance();  // null outside a battle

    // SpawnEmitterAsync doesn't call back outside a battle, or if the template is missing or contains no emitter.
    using OnLoaded = Callback<void(ParticleEffectsEmitter*)>;
    static void SpawnEmitterAsync(const std::string& effectPrefabPath, SceneObject* parent, OnLoaded onLoaded);

private:
    void OnSpawned(const std::string& path, SceneObject* instance);

    std::unordered_map<std::string, Ref<ParticleEffectsEmitter>> mEffectsEmitters;
    std::unordered_map<std::string, std::vector<OnLoaded>> mLoadPending;
};
