// Writes where the boxes of a scene stand, as a text file for other tools.
#pragma once

#include <filesystem>
#include <vector>

#include "engine/scene/scene_object.h"

namespace ColliderExportToTxt {

// The boxes of the targets and of all below them go to boxs.txt in the folder, with the time of the export beside it.
void SplitExport(const std::vector<SceneObject*>& targets, const std::filesystem::path& folder, bool onlyActive);

}  // namespace ColliderExportToTxt
