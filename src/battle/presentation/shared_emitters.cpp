/*
 * Lets many users share one instance of each effect template. The manager, which exists from
 * sInitialize to sDispose, spawns an instance at the first request for a path, queues the requests
 * that come meanwhile and hands all of them the same emitter. That emitter turns off the emission
 * of its particle systems and triggers them at the requested places, under one common rate limit.
 */
#include "battle/presentation/shared_emitters.h"

#include "base/gathered.h"
#include "battle/presentation/game_pool_manager.h"
#include "battle/stage/battle_scene_stage.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scenes.h"

namespace {

constexpr int kRoomForAllUsers = 50;

struct BattleEmitters : Singleton<BattleEmitters> {
    std::unique_ptr<GlobalParticleEmitterManager> manager;
};

}  // namespace

void ParticleEffectsEmitter::Awake() {
    for (ParticleSystem* system : Owner().GetComponentsInChildren<ParticleSystem>(Inactive::Skip)) {
        system->emission = false;
        // One system now holds the particles of all users, so a limit of 20 becomes 1000.
        system->maxParticles *= kRoomForAllUsers;
        SubParticle& sub = mSubParticleList.emplace_back();
        sub.Emitter.Init(*system);
        sub.PosRelateToRoot = Owner().PointToLocal(system->Owner().Position());
    }
    // A rate of 4 gives 0.25 seconds. Emit ignores intervals up to 0.001, so rates above 1000
    // aren't limited either.
    mEmitMaxInterval = MaxEmitRate > 0.0001f ? 1 / MaxEmitRate : 0;
    if (BattleSceneStage* stage = BattleSceneStage::Current()) stage->AddCameraEffect(Owner());
}

void ParticleEffectsEmitter::Emit(const Vector3& pos, float lifetimeScale, float sizeScale) {
    if (mSubParticleList.empty()) return;
    const bool isLimited = mEmitMaxInterval > 0.001f;
    const auto now = static_cast<float>(Scenes::Instance().secondsSinceLoad);
    const float since = now - mLastEmitTime;  // negative after loading a scene, which resets the clock
    // A request that comes too early is dropped, not delayed, even if another user made the last
    // one.
    if (isLimited && since >= 0 && since < mEmitMaxInterval) return;
    for (SubParticle& sub : mSubParticleList) sub.Emitter.Emit(pos + sub.PosRelateToRoot, lifetimeScale, sizeScale);
    if (isLimited) mLastEmitTime = now;
}

void ParticleEffectsEmitter::Emit(const Vector3& pos, const Quaternion& rotation, float lifetimeScale,
                                  float sizeScale) {
    // The object turns even if the rate limit then drops the emission.
    Owner().SetRotation(rotation);
    Emit(pos, lifetimeScale, sizeScale);
}

void GlobalParticleEmitterManager::sInitialize() {
    if (!Instance()) BattleEmitters::Instance().manager = std::make_unique<GlobalParticleEmitterManager>();
}

void GlobalParticleEmitterManager::sDispose() { BattleEmitters::Instance().manager.reset(); }

GlobalParticleEmitterManager* GlobalParticleEmitterManager::Instance() {
    return BattleEmitters::Instance().manager.get();
}

void GlobalParticleEmitterManager::SpawnEmitterAsync(const std::string& effectPrefabPath, SceneObject* parent,
                                                     OnLoaded onLoaded) {
    GlobalParticleEmitterManager* const manager = Instance();
    GamePoolManager* const pools = GamePoolManager::Instance();
    if (!manager || !pools) return;
    // A new path gets an empty entry here, which counts as not loaded. For a loaded one, the
    // callback runs before this method returns.
    if (ParticleEffectsEmitter* emitter = manager->mEffectsEmitters[effectPrefabPath]) return onLoaded(emitter);
    auto& waiting = manager->mLoadPending[effectPrefabPath];
    waiting.push_back(std::move(onLoaded));
    // Only the first request spawns, so its parent is the one used.
    if (waiting.size() > 1) return;
    pools->SpawnAsync(effectPrefabPath, parent, SpawnPoolType::Default,
                      Guard(manager, [=](SceneObject* instance) { manager->OnSpawned(effectPrefabPath, instance); }));
}

void GlobalParticleEmitterManager::OnSpawned(const std::string& path, SceneObject* instance) {
    if (!instance) return;
    instance->SetLocalPosition(Vector3(0));
    instance->SetLocalRotation(kNoRotation);
    auto* emitter = instance->GetComponent<ParticleEffectsEmitter>();
    if (!emitter) return;
    mEffectsEmitters[path] = emitter;
    // The list is taken out after the emitter is stored, so a callback that requests the same path
    // gets the emitter at once and can't alter the list during the loop.
    const auto waiting = mLoadPending.extract(path);
    for (const OnLoaded& onLoaded : waiting.mapped()) onLoaded(emitter);
}

GATHERED(TextTypes& types) { types.AddComponent<ParticleEffectsEmitter>("ParticleEffectsEmitter"); }
