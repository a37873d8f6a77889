/*
 * Shows a prefab inside a UI graph, loading it first if necessary. The graph's data field holds
 * the path requested last, and the load callback compares its own path with it, so a late result
 * cannot replace a newer request.
 */
#include "framework/native_object.h"

#include "engine/ui/graph.h"
#include "engine/ui/scene_holder.h"
#include "framework/assets/asset_load_kit.h"

namespace {

bool Wants(const ui::Graph& graph, const std::string& path) {
    // The pointer form of any_cast gives null instead of throwing when data is empty or holds
    // another type.
    const auto* wanted = std::any_cast<std::string>(&graph.data);
    return wanted && *wanted == path;
}

}  // namespace

void Utils::SetNativeObject(ui::Graph& graph, const std::string& path, Callback<void(SceneObject&)> onShown,
                            bool cloneMaterial) {
    if (SceneObject* shown = graph.Holder().Target(); shown && Wants(graph, path)) return onShown(*shown);
    // Has to be set before the load starts, since the callback checks it. If A is requested and
    // then B, A's callback finds B here and drops its prefab without calling onShown.
    graph.data = path;
    ResourcesManager::Instance().GlobalLoadKit.LoadPrefab(path, Guard(&graph, [=, &graph](Prefab* prefab) {
                                                              if (!prefab || !Wants(graph, path))
                                                                  return;  // it is to show something else by now
                                                              SceneObject& made =
                                                                  SceneObject::Instantiate(*prefab->root);
                                                              graph.Holder().SetTarget(&made, cloneMaterial);
                                                              onShown(made);
                                                          }));
}
