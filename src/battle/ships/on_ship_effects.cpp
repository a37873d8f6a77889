/*
 * Brings the number of burning or flooding effects on a ship to a given count, as far as there are
 * effects for it. UpdateOnShipEffectByStateCount moves indexes between the disabled and enabled
 * lists, and each move starts or stops the effect at that index. A started effect asks the pool
 * for one instance per point, and these arrive later. A stopped one ends its emission and gives
 * the instances back after kDespawnDelay. Initialize must run once before this, because it fills
 * the disabled list, and a second call would enter each index twice.
 */
#include "battle/ships/on_ship_effects.h"

#include "battle/presentation/game_pool_manager.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"

namespace {

constexpr float kDespawnDelay = 2;

// Returns a place in the list, not the index stored there: for a list of 2 and 0, place 0 means
// effect 2. The list must not be empty.
size_t AnyPlaceIn(const std::vector<size_t>& list) {
    return list.size() == 1 ? 0 : Random::Instance().Range(0, static_cast<int>(list.size()));
}

void GiveBackToPool(SceneObject* instance) {
    if (auto* pools = GamePoolManager::Instance()) pools->Despawn(instance, SpawnPoolType::Default, true);
}

}  // namespace

OnShipEffect::OnShipEffect(const char* name)
    : OnShipPoint(1),
      EffectPrefabPath(fmt::format("Assets/InnerResources/Prefab/Battle/Effects/ShipEffect/{}.prefab", name)) {}

std::string OnShipEffect::EffectPrefabPathWithoutExt() const { return GetPathWithoutExt(EffectPrefabPath); }

void OnShipEffect::EnableEffect() {
    // Finishes a despawn that is still pending. Otherwise it would run later and also take the
    // instances spawned now, since all of them share mSpawnedInstances.
    KillTween();
    SpawnEffect();
}

void OnShipEffect::KillTween() {
    // mTween is emptied before Complete, because DespawnEffect, which then runs, writes to it too.
    if (const Ref<Tween> pending = std::exchange(mTween, nullptr)) pending->Complete();
}

void OnShipEffect::SpawnEffect() {
    GamePoolManager* pools = GamePoolManager::Instance();
    if (!pools || EffectPrefabPath.empty()) return;
    for (const Ref<SceneObject>& point : OnShipPoint) {
        if (!point) continue;
        // Unguarded, so that an instance arriving after the effect is destroyed still goes back to
        // the pool. If DisableEffect runs during loading, mSpawnRound goes from 0 to 1, say, while
        // the captured round stays 0, and the instance is returned unused.
        pools->SpawnAsync(EffectPrefabPathWithoutExt(), SpawnPoolType::Default,
                          Unguarded([effect = Ref(this), point, round = mSpawnRound](SceneObject* instance) {
                              if (instance && effect && point && effect->mSpawnRound == round)
                                  effect->OnSpawned(*instance, *point);
                              else GiveBackToPool(instance);
                          }));
    }
}

void OnShipEffect::OnSpawned(SceneObject& instance, const SceneObject& point) {
    instance.SetParent(EffectSpawnRootTrans, KeepPlace::Local);
    instance.SetPosition(point.Position());
    instance.SetRotation(point.Rotation());
    auto& record = mSpawnedInstances.emplace_back();
    record.RootTrans = &instance;
    for (ParticleSystem* system : instance.GetComponentsInChildren<ParticleSystem>(Inactive::Include)) {
        // An instance from the pool may have had its emission switched off by an earlier
        // DisableEffect.
        system->emission = true;
        record.ParticleSystems.emplace_back(system);
    }
}

void OnShipEffect::DisableEffect() {
    // Must come before the early return, because instances may still be loading when none has
    // arrived.
    ++mSpawnRound;
    if (mSpawnedInstances.empty()) return;
    for (const auto& record : mSpawnedInstances)
        for (ParticleSystem* system : record.ParticleSystems)
            if (system) system->emission = false;
    KillTween();
    mTween = &DelayedCall(kDespawnDelay, Guard(this, &OnShipEffect::DespawnEffect));
}

void OnShipEffect::DespawnEffect() {
    for (const auto& record : std::exchange(mSpawnedInstances, {})) GiveBackToPool(record.RootTrans);
    mTween = nullptr;
}

void OnShipEffectGroup::Enable(size_t placeAmongDisabled) {
    // The index is copied before the erase, which would lose it. Adding it at the end keeps
    // mEnabledEffects in the order of enabling, on which DisableLatestEffect relies.
    mEnabledEffects.push_back(mDisabledEffects[placeAmongDisabled]);
    mDisabledEffects.erase(mDisabledEffects.begin() + placeAmongDisabled);
    EffectPrefabs[mEnabledEffects.back()].EnableEffect();
}

void OnShipEffectGroup::Disable(size_t placeAmongEnabled) {
    mDisabledEffects.push_back(mEnabledEffects[placeAmongEnabled]);
    mEnabledEffects.erase(mEnabledEffects.begin() + placeAmongEnabled);
    EffectPrefabs[mDisabledEffects.back()].DisableEffect();
}

OnShipFireEffectGroup::OnShipFireEffectGroup() {
    for (const char* name : {"FX_Effect_ShipFire_L", "FX_Effect_ShipFire_M", "FX_Effect_ShipFire_S"})
        EffectPrefabs.emplace_back(name);
}

void OnShipFireEffectGroup::Initialize(SceneObject* effectSpawnRoot) {
    for (size_t i = 0; i < EffectPrefabs.size(); ++i) {
        EffectPrefabs[i].EffectSpawnRootTrans = effectSpawnRoot;
        mDisabledEffects.push_back(i);
    }
}

void OnShipFireEffectGroup::ClearAll() {
    while (!mEnabledEffects.empty()) Disable(0);
}

void OnShipFireEffectGroup::EnableRandomEffect() {
    if (!mDisabledEffects.empty()) Enable(AnyPlaceIn(mDisabledEffects));
}

void OnShipFireEffectGroup::DisableRandomEffect() {
    if (!mEnabledEffects.empty()) Disable(AnyPlaceIn(mEnabledEffects));
}

// With three effects, a count of 5 enables three and stops when the disabled list is empty. A
// count of -1 is treated as 0.
void OnShipFireEffectGroup::UpdateOnShipEffectByStateCount(int stateCount) {
    while (std::ssize(mEnabledEffects) < stateCount && !mDisabledEffects.empty()) EnableRandomEffect();
    while (std::ssize(mEnabledEffects) > std::max(stateCount, 0)) DisableRandomEffect();
}

OnShipFloodingEffectGroup::OnShipFloodingEffectGroup() {
    for (const char* name : {"FX_Effect_Flooding_L", "FX_Effect_Flooding_S"}) EffectPrefabs.emplace_back(name);
}

void OnShipFloodingEffectGroup::Initialize(SceneObject* effectSpawnRoot) {
    // Fills the list backwards, as 1, 0 for two effects. EnableMoreEffect takes from the end, so
    // effect 0 starts first. The decrement sits in the condition because a size_t can't go below
    // 0.
    for (size_t i = EffectPrefabs.size(); i-- > 0;) {
        EffectPrefabs[i].EffectSpawnRootTrans = effectSpawnRoot;
        mDisabledEffects.push_back(i);
    }
}

void OnShipFloodingEffectGroup::EnableMoreEffect() {
    if (!mDisabledEffects.empty()) Enable(mDisabledEffects.size() - 1);
}

// The effect goes to the end of the disabled list, so it is also the first to start again.
void OnShipFloodingEffectGroup::DisableLatestEffect() {
    if (!mEnabledEffects.empty()) Disable(mEnabledEffects.size() - 1);
}

void OnShipFloodingEffectGroup::UpdateOnShipEffectByStateCount(int stateCount) {
    while (std::ssize(mEnabledEffects) < stateCount && !mDisabledEffects.empty()) EnableMoreEffect();
    while (std::ssize(mEnabledEffects) > std::max(stateCount, 0)) DisableLatestEffect();
}
