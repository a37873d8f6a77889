/*
 * Spawns copies of templates through the pools of a scene and takes them back. A path is first
 * turned into a template by the load kit, and the named pool then makes the copy. Awake collects
 * the pools and registers the manager under its type, enabling makes it the current one, and
 * disabling empties the pools, releases the templates and passes the role on to another enabled
 * manager.
 */
#include "battle/presentation/game_pool_manager.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

namespace {

struct GamePoolManagers : Singleton<GamePoolManagers> {
    Ref<GamePoolManager> current;
    // These are plain pointers, so OnDisable must take each manager out before it is destroyed.
    std::vector<GamePoolManager*> active;  // in the order in which they were enabled
    std::map<GamePoolType, Ref<GamePoolManager>> registered, cached;
};

KeepPlace PlaceToKeep(bool worldPositionStays) { return worldPositionStays ? KeepPlace::World : KeepPlace::Local; }

}  // namespace

GamePoolManager* GamePoolManager::Instance() { return GamePoolManagers::Instance().current; }

GamePoolManager* GamePoolManager::PoolForType(GamePoolType type) {
    GamePoolManagers& managers = GamePoolManagers::Instance();
    Ref<GamePoolManager>& cached = managers.cached[type];
    // A cached manager stays as long as its Ref is not null, so one that registers later under the
    // same type does not replace it. A type without a manager gives null.
    if (!cached) cached = managers.registered[type];
    return cached;
}

void GamePoolManager::Awake() {
    RegisterPools();
    GamePoolManagers::Instance().registered[PoolType] = this;
}

void GamePoolManager::RegisterPools() {
    for (const auto& component : Owner().Components()) {
        auto* pool = dynamic_cast<SpawnPool*>(component.get());
        if (!pool) continue;
        mSpawnPools[pool->poolName] = pool;
        // With no default named, the first pool sets the name and later pools are skipped here.
        // Pools A and B give the entries A, B and Default, where Default is A.
        if (!DefaultSpawnPool.empty() && DefaultSpawnPool != pool->poolName) continue;
        DefaultSpawnPool = pool->poolName;
        mSpawnPools[SpawnPoolType::Default] = pool;
    }
}

void GamePoolManager::OnEnable() {
    GamePoolManagers::Instance().active.push_back(this);
    GamePoolManagers::Instance().current = this;
}

void GamePoolManager::OnDisable() {
    // The map is emptied before the pools are cleared, so nothing that happens during clearing can
    // change the map under the loop. RegisterPools then fills it again, because Awake does not run
    // a second time when the manager is enabled again.
    for (const auto& [name, pool] : std::exchange(mSpawnPools, {}))
        if (pool) pool->Clear();
    RegisterPools();
    ReleaseTemplates();

    GamePoolManagers& managers = GamePoolManagers::Instance();
    std::erase(managers.active, this);
    // The manager that has been enabled longest takes over: with A, B and C enabled in turn,
    // disabling C makes A current.
    if (managers.current == this) managers.current = managers.active.empty() ? nullptr : managers.active.front();
}

void GamePoolManager::OnDestroy() {
    Ref<GamePoolManager>& registered = GamePoolManagers::Instance().registered[PoolType];
    // Another manager of this type may have registered in the meantime, and its entry must stay.
    if (registered == this) registered = nullptr;
    ReleaseTemplates();
}

void GamePoolManager::ReleaseTemplates() {
    // The found templates belong to prefabs from the load kit, so they are forgotten before it
    // lets go. Unloading comes last, when the kit no longer holds the assets.
    mTemplates.clear();
    mAssetLoadKit.Dispose();
    BundledAsset::UnloadUnused();
}

SpawnPool& GamePoolManager::Pool(const std::string& poolType) const {
    const auto found = mSpawnPools.find(poolType);
    if (found == mSpawnPools.end() || !found->second) throw std::logic_error(fmt::format("no spawn pool {}", poolType));
    return *found->second;
}

void GamePoolManager::PreloadEffectPrefab(const std::string& path, Callback<void(SceneObject*)> onLoaded) {
    // A failed load still calls back, with null. The callback has no guard here, so callers must
    // protect what they capture, as SpawnAsync does.
    mAssetLoadKit.LoadPrefab(
        path, Unguarded([onLoaded](Prefab* prefab) { onLoaded(prefab ? prefab->root.get() : nullptr); }));
}

void GamePoolManager::SpawnAsync(const std::string& path, const Vector3& pos, const Quaternion& rot,
                                 SceneObject* parent, const std::string& poolType, OnSpawned onSpawned) {
    // Loading may outlast the manager or the parent, so the callback is guarded by the one and
    // holds the other as a Ref instead of a plain pointer.
    PreloadEffectPrefab(path, Guard(this, [=, this, below = Ref<SceneObject>(parent)](SceneObject* original) {
                            onSpawned(SpawnLocal(original, poolType, pos, rot, below));
                        }));
}

void GamePoolManager::SpawnAsync(const std::string& path, SceneObject* parent, const std::string& poolType,
                                 OnSpawned onSpawned) {
    SpawnAsync(path, Vector3(0), kNoRotation, parent, poolType, std::move(onSpawned));
}

void GamePoolManager::SpawnAsync(const std::string& path, const std::string& poolType, OnSpawned onSpawned) {
    SpawnAsync(path, nullptr, poolType, std::move(onSpawned));
}

SceneObject* GamePoolManager::Spawn(const std::string& path, const Vector3& pos, const Quaternion& rot,
                                    SceneObject* parent, const std::string& poolType) {
    if (path.empty()) return nullptr;
    // This refers to the map entry itself, so the load below also fills the cache. After a failed
    // load it stays null, and the next call tries again.
    Ref<SceneObject>& original = mTemplates[path];
    if (!original)
        if (const Prefab* prefab = mAssetLoadKit.Load<Prefab>(path + ".prefab")) original = prefab->root.get();
    return SpawnLocal(original, poolType, pos, rot, parent);
}

SceneObject* GamePoolManager::Spawn(const std::string& path, SceneObject* parent, const std::string& poolType) {
    return Spawn(path, Vector3(0), kNoRotation, parent, poolType);
}

SceneObject* GamePoolManager::SpawnLocal(SceneObject* original, const std::string& poolType, const Vector3& pos,
                                         const Quaternion& rot, SceneObject* parent) {
    // A null template returns before the pool is looked up, so here even an unknown pool name does
    // not throw.
    return original ? &Pool(poolType).Spawn(*original, pos, rot, parent) : nullptr;
}

SceneObject* GamePoolManager::SpawnLocal(std::string_view name, const std::string& poolType, const Vector3& pos,
                                         const Quaternion& rot, SceneObject* parent) {
    return SpawnLocal(Pool(poolType).FindTemplate(name), poolType, pos, rot, parent);
}

void GamePoolManager::Despawn(SceneObject* instance, const std::string& poolType, bool worldPositionStays) {
    Despawn(instance, &Owner(), poolType, worldPositionStays);
}

void GamePoolManager::Despawn(SceneObject* instance, float seconds, const std::string& poolType,
                              bool worldPositionStays) {
    if (instance) Pool(poolType).DespawnAfter(seconds, *instance, &Owner(), PlaceToKeep(worldPositionStays));
}

void GamePoolManager::Despawn(SceneObject* instance, SceneObject* parent, const std::string& poolType,
                              bool worldPositionStays) {
    if (instance) Pool(poolType).Despawn(*instance, parent, PlaceToKeep(worldPositionStays));
}

void GamePoolManager::Despawn(SceneObject* instance, float seconds, SceneObject* parent, const std::string& poolType) {
    if (instance) Pool(poolType).DespawnAfter(seconds, *instance, parent, KeepPlace::World);
}

void GamePoolManager::Detach(SceneObject* instance, const std::string& poolType) {
    // Only the parent changes; the instance is not despawned, and it keeps its place in the world.
    if (instance) instance->SetParent(&Pool(poolType).Group(), KeepPlace::World);
}

bool GamePoolManager::IsSpawned(const SceneObject* instance, const std::string& poolType) const {
    return instance && Pool(poolType).IsSpawned(*instance);
}

GATHERED(TextTypes& types) { types.AddComponent<GamePoolManager>("GamePoolManager"); }
