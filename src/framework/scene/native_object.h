// Things of the scene on the UI: an effect, a ship.
#pragma once

#include <string>

#include "base/tracked.h"

class SceneObject;

namespace ui {
class Graph;
}

namespace Utils {

// Shows a copy of the prefab, a path without its extension, in the graph some frames later, in place of the one before.
// The same path again keeps what is there.
void SetNativeObject(ui::Graph& graph, const std::string& path, Callback<void(SceneObject&)> onShown = {},
                     bool cloneMaterial = false);

}  // namespace Utils
