// Writes the colliders of a scene to text files for other tools.
#pragma once

#include <filesystem>
#include <vector>

#include "engine/scene/scene_object.h"

namespace ColliderExportToTxt {

// Exports the targets and their descendants to boxs.txt, spheres.txt, capsules.txt, and a file for each mesh whose
// object is called terrain (0.txt, 1.txt, …).
void SplitExport(const std::vector<SceneObject*>& targets, const std::filesystem::path& folder, bool onlyActive);

}  // namespace ColliderExportToTxt
