/*
 * Lets battle code ask for effects without checking whether a pool manager exists: without one,
 * spawning yields null and despawning does nothing. Objects are taken from and returned to the
 * same pool type, Default. The remaining helpers switch particle emission, supply the battle speed
 * ratio and play a sound when an effect appears.
 */
#include "battle/weapons/pooled_effects.h"

#include "base/gathered.h"
#include "battle/rules/battle_manager.h"
#include "battle/weapons/special_effects.h"
#include "engine/audio/sound_group.h"
#include "engine/render/particle_system.h"

SceneObject* PooledEffects::Spawn(const std::string& path, const Vector3& position, const Quaternion& rotation,
                                  SceneObject* parent) {
    GamePoolManager* const pools = GamePoolManager::Instance();
    return pools ? pools->Spawn(path, position, rotation, parent, SpawnPoolType::Default) : nullptr;
}

void PooledEffects::SpawnAsync(const std::string& path, const Vector3& position, const Quaternion& rotation) {
    GamePoolManager* const pools = GamePoolManager::Instance();
    if (pools && !path.empty()) pools->SpawnAsync(path, position, rotation, nullptr, SpawnPoolType::Default, nullptr);
}

void PooledEffects::Despawn(SceneObject* effect, float afterSeconds) {
    GamePoolManager* const pools = GamePoolManager::Instance();
    if (!pools) return;
    if (afterSeconds > 0) pools->Despawn(effect, afterSeconds, SpawnPoolType::Default, true);
    else pools->Despawn(effect, SpawnPoolType::Default, true);
}

ParticleSystems ParticlesBelow(const SceneObject* object) {
    if (!object) return {};
    // Inactive objects count too, because a trail may be hidden when its particles are collected.
    const auto found = object->GetComponentsInChildren<ParticleSystem>(Inactive::Include);
    return {found.begin(), found.end()};
}

void SetEmission(const ParticleSystems& systems, bool isOn) {
    for (ParticleSystem* system : systems)
        if (system) system->emission = isOn;
}

float ExtraShotSpeed() {
    // Outside a battle the ratio is 1, so callers can divide by it without changing their times.
    return BattleManager::sInstance ? BattleManager::sInstance->Timer().ExtraBattleSpeedRatio : 1;
}

void EffectSound::OnEnable() {
    // Tested on each enabling, since a pooled object can reappear at another place.
    if (IsHitOnHull && HuoQiShiHuDunEffectObjController::Covers(Owner().Position())) return;
    if (Sounds::Instance().Has(Sound)) Sounds::Instance().PlayAt(Sound, Owner());
}

GATHERED(TextTypes& types) { types.AddComponent<EffectSound>("EffectSound"); }
