// Effects that many ships show all the time, such as smoke and flak: one object for each template serves them all.
#pragma once

#include <unordered_map>

#include "battle/presentation/particle_emitter.h"

// On the root of such a template. Its particle systems emit only when they are asked to.
class ParticleEffectsEmitter : public Component {
public:
    float MaxEmitRate = 0;  // emissions a second, of all its users together; 0: no limit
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
    static void sInitialize();                        // when the battle's scene begins
    static void sDispose();                           // when it is left
    static GlobalParticleEmitterManager* Instance();  // null outside of a battle

    // Never calls back outside of a battle, or for a template that is missing or is no emitter.
    using OnLoaded = Callback<void(ParticleEffectsEmitter*)>;
    static void SpawnEmitterAsync(const std::string& effectPrefabPath, SceneObject* parent, OnLoaded onLoaded);

private:
    void OnSpawned(const std::string& path, SceneObject* instance);

    std::unordered_map<std::string, Ref<ParticleEffectsEmitter>> mEffectsEmitters;
    std::unordered_map<std::string, std::vector<OnLoaded>> mLoadPending;
};
