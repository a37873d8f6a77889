// Fires and floods on a ship, one for each buff that causes them.
#pragma once

#include "engine/render/particle_system.h"
#include "engine/tween.h"

struct OnShipParticleEffectBase {
    Ref<SceneObject> RootTrans;
    std::vector<Ref<ParticleSystem>> ParticleSystems;
};

struct OnShipEffect : Tracked {
    OnShipEffect() = default;
    explicit OnShipEffect(const char* name);  // name of an effect in the folder ShipEffect

    std::vector<Ref<SceneObject>> OnShipPoint;
    std::string EffectPrefabPath;
    FIELDS(OnShipPoint, EffectPrefabPath)

    Ref<SceneObject> EffectSpawnRootTrans;
    std::string EffectPrefabPathWithoutExt() const;

    void EnableEffect();
    void DisableEffect();  // lets the effect fade, then returns it to its pool
    void SpawnEffect();
    void DespawnEffect();
    void KillTween();  // returns fading effects to their pool at once

private:
    void OnSpawned(SceneObject& instance, const SceneObject& point);

    std::vector<OnShipParticleEffectBase> mSpawnedInstances;
    Ref<Tween> mTween;
    int mSpawnRound = 0;  // incremented by DisableEffect, to discard effects that are still loading
};

class OnShipEffectGroup {
public:
    virtual ~OnShipEffectGroup() = default;

    std::vector<OnShipEffect> EffectPrefabs;
    FIELDS(EffectPrefabs)

    virtual void Initialize(SceneObject*) {}
    virtual void ClearAll() {}

protected:
    void Enable(size_t placeAmongDisabled);
    void Disable(size_t placeAmongEnabled);

    std::vector<size_t> mEnabledEffects, mDisabledEffects;  // indexes in EffectPrefabs
};

class OnShipFireEffectGroup : public OnShipEffectGroup {
public:
    OnShipFireEffectGroup();

    void Initialize(SceneObject* effectSpawnRoot) override;
    void ClearAll() override;
    void EnableRandomEffect();
    void DisableRandomEffect();
    void UpdateOnShipEffectByStateCount(int stateCount);
};

class OnShipFloodingEffectGroup : public OnShipEffectGroup {
public:
    OnShipFloodingEffectGroup();

    void Initialize(SceneObject* effectSpawnRoot) override;
    void ClearAll() override { UpdateOnShipEffectByStateCount(0); }
    void EnableMoreEffect();
    void DisableLatestEffect();
    void UpdateOnShipEffectByStateCount(int stateCount);
};
