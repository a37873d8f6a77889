// Shows scene objects, such as effects and ships, in the UI.
#pragma once

#include <string>

#include "base/tracked.h"

class SceneObject;

namespace ui {
class Graph;
}

namespace Utils {

// Replaces the graph's object with a copy of the prefab (path without extension), some frames later. Setting the same
// path again keeps the object.
void SetNativeObject(ui::Graph& graph, const std::string& path, Callback<void(SceneObject&)> onShown = {},
                     bool cloneMaterial = false);

}  // namespace Utils
