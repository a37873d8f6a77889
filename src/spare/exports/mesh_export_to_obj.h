// Writes the meshes of a scene as Wavefront OBJ files.
#pragma once

#include <filesystem>

#include "engine/scene/scene_object.h"

struct Mesh;

namespace MeshExportToObj {

// `verticesBefore` counts the vertices before this mesh in the same file.
std::string MeshToString(const Mesh& mesh, const SceneObject& place, size_t verticesBefore = 0);

// Writes the static meshes of the target and its descendants. With makeSubmeshes, each object gets its own group.
void DoExport(const SceneObject& target, const std::filesystem::path& file, bool makeSubmeshes);

// Writes one file for each object: 0.obj, 1.obj, …
void SplitExport(const SceneObject& target, const std::filesystem::path& folder);

}  // namespace MeshExportToObj
