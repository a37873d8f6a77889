// The spawn pools of a scene (port or battle), and the templates that were loaded for them:
//     GamePoolManager::Instance()->Spawn("Assets/…/Explosion", place, kNoRotation, nullptr, SpawnPoolType::Default);
#pragma once

#include <map>
#include <unordered_map>

#include "engine/scene/spawn_pool.h"
#include "framework/assets/asset_load_kit.h"

ENUM(GamePoolType, None, Port, Battle)

namespace SpawnPoolType {
inline constexpr const char* Default = "Default";
}

// Belongs on the same object as one or more SpawnPools. Disabling it destroys all their objects.
class GamePoolManager : public Component {
public:
    GamePoolType PoolType = GamePoolType::None;
    std::string DefaultSpawnPool;  // name of the default pool; if empty, the first pool
    FIELDS(PoolType, DefaultSpawnPool)

    static GamePoolManager* Instance();  // the manager that was enabled last, or null
    static GamePoolManager* PoolForType(GamePoolType type);
    static GamePoolManager* PortPool() { return PoolForType(GamePoolType::Port); }
    static GamePoolManager* BattlePool() { return PoolForType(GamePoolType::Battle); }

    ::AssetLoadKit& AssetLoadKit() { return mAssetLoadKit; }

    // --- Spawning at world positions. Paths have no extension; missing templates return null, unknown pools throw
    using OnSpawned = Callback<void(SceneObject*)>;
    void PreloadEffectPrefab(const std::string& path, Callback<void(SceneObject* original)> onLoaded);
    void SpawnAsync(const std::string& path, const Vector3& pos, const Quaternion& rot, SceneObject* parent,
                    const std::string& poolType, OnSpawned onSpawned);
    void SpawnAsync(const std::string& path, SceneObject* parent, const std::string& poolType, OnSpawned onSpawned);
    void SpawnAsync(const std::string& path, const std::string& poolType, OnSpawned onSpawned);
    SceneObject* Spawn(const std::string& path, const Vector3& pos, const Quaternion& rot, SceneObject* parent,
                       const std::string& poolType);
    SceneObject* Spawn(const std::string& path, SceneObject* parent, const std::string& poolType);

    // Spawns a copy of a template that is already loaded.
    SceneObject* SpawnLocal(SceneObject* original, const std::string& poolType, const Vector3& pos = Vector3(0),
                            const Quaternion& rot = kNoRotation, SceneObject* parent = nullptr);
    SceneObject* SpawnLocal(std::string_view name, const std::string& poolType, const Vector3& pos = Vector3(0),
                            const Quaternion& rot = kNoRotation, SceneObject* parent = nullptr);

    // --- Despawning. Times are in game seconds; null is ignored; without a parent, the manager becomes the parent
    void Despawn(SceneObject* instance, const std::string& poolType, bool worldPositionStays);
    void Despawn(SceneObject* instance, float seconds, const std::string& poolType, bool worldPositionStays);
    void Despawn(SceneObject* instance, SceneObject* parent, const std::string& poolType, bool worldPositionStays);
    void Despawn(SceneObject* instance, float seconds, SceneObject* parent, const std::string& poolType);
    void Detach(SceneObject* instance, const std::string& poolType);  // the instance stops following its parent
    bool IsSpawned(const SceneObject* instance, const std::string& poolType) const;

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    SpawnPool& Pool(const std::string& poolType) const;
    void RegisterPools();
    void ReleaseTemplates();

    std::map<std::string, Ref<SpawnPool>> mSpawnPools;
    ::AssetLoadKit mAssetLoadKit;
    std::unordered_map<std::string, Ref<SceneObject>> mTemplates;  // templates that were already found, by path
};
