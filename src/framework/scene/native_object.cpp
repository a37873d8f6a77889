/*
 * Shows pooled copies of prefabs in UI graphs. SetNativeObject writes the wanted path into the
 * graph's data and requests the prefab; when it arrives, the previous object goes back to the pool
 * and a new one is spawned and shown. The path in the graph decides whether a finished load is
 * still wanted.
 */
#include "framework/scene/native_object.h"

#include "engine/scene/spawn_pool.h"
#include "engine/ui/graph.h"
#include "engine/ui/scene_holder.h"
#include "framework/assets/asset_load_kit.h"

namespace {

// Reuses the objects shown in windows, which outlive scenes and their pools.
class NativeObjects : public Singleton<NativeObjects> {
public:
    SceneObject& Spawn(const Prefab& prefab) {
        if (!mPool) {
            SceneObject& object = SceneObject::Create("Native objects");
            object.KeepOnLoad();
            mPool = &object.AddComponent<SpawnPool>();
        }
        SceneObject& original = *prefab.root;
        // The copy starts with the local position and rotation of the prefab's root.
        return mPool->Spawn(original, original.LocalPosition(), original.LocalRotation());
    }

    void TakeBack(SceneObject& object) {
        // A graph may hold an object that did not come from this pool. The pool cannot take it
        // back, so it is destroyed.
        if (mPool && mPool->IsSpawned(object)) mPool->Despawn(object);
        else object.Destroy();
    }

private:
    Ref<SpawnPool> mPool;
};

bool Wants(const ui::Graph& graph, const std::string& path) {
    // The cast returns null if the data is empty or has another type, and such a graph wants no
    // path.
    const auto* wanted = std::any_cast<std::string>(&graph.data);
    return wanted && *wanted == path;
}

}  // namespace

void Utils::SetNativeObject(ui::Graph& graph, const std::string& path, Callback<void(SceneObject&)> onShown,
                            bool cloneMaterial) {
    if (SceneObject* shown = graph.Holder().Target(); shown && Wants(graph, path)) return onShown(*shown);
    graph.data = path;
    // The callback refers to the graph and can run frames later, so it is guarded by the graph.
    const auto show = Guard(&graph, [=, &graph](Prefab* prefab) {
        // If loading failed or another path was requested in the meantime, the object shown so far
        // stays.
        if (!prefab || !Wants(graph, path)) return;
        NativeObjects& objects = NativeObjects::Instance();
        if (SceneObject* before = graph.Holder().ReleaseTarget()) objects.TakeBack(*before);
        SceneObject& object = objects.Spawn(*prefab);
        graph.Holder().SetTarget(&object, cloneMaterial);
        onShown(object);
    });
    ResourcesManager::Instance().GlobalLoadKit.LoadPrefab(path, show);
}
