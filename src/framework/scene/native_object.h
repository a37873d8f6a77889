// Shows scene objects, such as effects and ships, in the UI.
#pragma once

#include <string>

#include "base/tracked.h"

class SceneObject;

namespace ui {
class Graph;
}

namespace Utils {

// Shows a copy of the prefab in the graph, some frames later. The path has no extension. If the graph already shows it,
// the object stays.
void SetNativeObject(ui::Graph& graph, const std::string& path, Callback<void(SceneObject&)> onShown = {},
                     bool cloneMaterial = false);

}  // namespace Utils
