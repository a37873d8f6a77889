// Fires and floods on a ship, one more for each buff that causes them.
#pragma once

#include "engine/render/particle_system.h"
#include "engine/tween.h"

struct OnShipParticleEffectBase {
    Ref<SceneObject> RootTrans;
    std::vector<Ref<ParticleSystem>> ParticleSystems;
};

struct OnShipEffect : Tracked {
    OnShipEffect() = default;
    explicit OnShipEffect(const char* name);  // of one in the folder of ships' effects

    std::vector<Ref<SceneObject>> OnShipPoint;  // it shows at each
    std::string EffectPrefabPath;
    FIELDS(OnShipPoint, EffectPrefabPath)

    Ref<SceneObject> EffectSpawnRootTrans;
    std::string EffectPrefabPathWithoutExt() const;

    void EnableEffect();
    void DisableEffect();  // it dies down, and goes back to its pool a little later
    void SpawnEffect();
    void DespawnEffect();
    void KillTween();  // what is dying down goes back now

private:
    void OnSpawned(SceneObject& instance, const SceneObject& point);

    std::vector<OnShipParticleEffectBase> mSpawnedInstances;
    Ref<Tween> mTween;
    int mSpawnRound = 0;  // counts up with each switch, so that a late arrival is known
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

    std::vector<size_t> mEnabledEffects, mDisabledEffects;  // places in EffectPrefabs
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

// The first comes first, and goes last.
class OnShipFloodingEffectGroup : public OnShipEffectGroup {
public:
    OnShipFloodingEffectGroup();

    void Initialize(SceneObject* effectSpawnRoot) override;
    void ClearAll() override { UpdateOnShipEffectByStateCount(0); }
    void EnableMoreEffect();
    void DisableLatestEffect();
    void UpdateOnShipEffectByStateCount(int stateCount);
};
