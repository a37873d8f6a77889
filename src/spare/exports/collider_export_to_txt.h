// Writes the rough shapes of a scene as text files for other tools.
#pragma once

#include <filesystem>
#include <vector>

#include "engine/scene/scene_object.h"

namespace ColliderExportToTxt {

// Of the targets and all below them: boxs.txt, spheres.txt, capsules.txt, a file for each mesh whose object is called
// terrain (0.txt, 1.txt, …), and in version.txt the time of the export.
void SplitExport(const std::vector<SceneObject*>& targets, const std::filesystem::path& folder, bool onlyActive);

}  // namespace ColliderExportToTxt
