// Reuses copies of templates. Awake is called only once for each copy; later spawns move and activate it.
#pragma once

#include <unordered_map>

#include "engine/scene/prefab.h"

struct PoolContent {  // copies to create when the pool wakes
    std::shared_ptr<Prefab> prefab;
    int count = 0;
    FIELDS(prefab, count)
};

class SpawnPool : public Component {
public:
    std::string poolName;
    std::vector<PoolContent> contents;
    FIELDS(poolName, contents)

    // The position is in world space; the scale is the template's. The default parent is Group().
    SceneObject& Spawn(SceneObject& original, const Vector3& position, const Quaternion& rotation,
                       SceneObject* parent = nullptr);
    SceneObject* FindTemplate(std::string_view name) const;
    bool IsSpawned(const SceneObject& instance) const;

    // Ignores objects that this pool has not spawned.
    void Despawn(SceneObject& instance, SceneObject* parent = nullptr, KeepPlace keep = KeepPlace::World);
    void DespawnAfter(float gameSeconds, SceneObject& instance, SceneObject* parent = nullptr,
                      KeepPlace keep = KeepPlace::World);

    SceneObject& Group();
    void Clear();  // also destroys spawned copies

    void Awake() override;
    void LateUpdate() override;
    void OnDestroy() override { Clear(); }

private:
    struct Stock {
        Ref<SceneObject> original;
        std::vector<Ref<SceneObject>> free;
    };
    struct Instance {
        Ref<SceneObject> object;
        size_t stock = 0;
        bool isSpawned = false;
    };
    struct TimedDespawn {
        Ref<SceneObject> instance, parent;
        KeepPlace keep;
        double due;
    };

    size_t StockOf(SceneObject& original);
    SceneObject& MakeCopy(size_t stock, const Vector3& position, const Quaternion& rotation, SceneObject& parent);

    std::vector<Stock> mStocks;
    std::unordered_map<const SceneObject*, Instance> mInstances;
    std::vector<TimedDespawn> mTimed;
    Ref<SceneObject> mGroup;
};
