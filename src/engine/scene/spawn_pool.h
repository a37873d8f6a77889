// Keeps copies of templates for use again. A copy wakes once; each later spawn puts it in its place and switches it on.
// Once the pool holds enough of them, spawning and despawning allocate nothing.
#pragma once

#include <unordered_map>

#include "engine/scene/prefab.h"

struct PoolContent {  // made when the pool wakes
    std::shared_ptr<Prefab> prefab;
    int count = 0;
    FIELDS(prefab, count)
};

class SpawnPool : public Component {
public:
    std::string poolName;
    std::vector<PoolContent> contents;
    FIELDS(poolName, contents)

    // The place is in the world, the scale that of the template. Without a parent it lies below the pool's group.
    SceneObject& Spawn(SceneObject& original, const Vector3& position, const Quaternion& rotation,
                       SceneObject* parent = nullptr);
    SceneObject* FindTemplate(std::string_view name) const;  // of those that it holds; null when there is none
    bool IsSpawned(const SceneObject& instance) const;

    // What is not spawned from this pool is left alone. A timed one is void when the instance comes back before.
    void Despawn(SceneObject& instance, SceneObject* parent = nullptr, KeepPlace keep = KeepPlace::World);
    void DespawnAfter(float gameSeconds, SceneObject& instance, SceneObject* parent = nullptr,
                      KeepPlace keep = KeepPlace::World);

    SceneObject& Group();
    void Clear();  // destroys all copies, spawned or not, and forgets the templates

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
