// Writes the meshes of a scene as Wavefront OBJ files, for modelling programs.
#pragma once

#include <filesystem>

#include "engine/scene/scene_object.h"

struct Mesh;

namespace MeshExportToObj {

// The lines of one mesh at its object's place, behind so many vertices of others in the same file.
std::string MeshToString(const Mesh& mesh, const SceneObject& place, size_t verticesBefore = 0);

// The target and what is below it, as far as it never moves, in one file; with a group for each object or one for all.
void DoExport(const SceneObject& target, const std::filesystem::path& file, bool makeSubmeshes);

// A file for each object: 0.obj, 1.obj, …
void SplitExport(const SceneObject& target, const std::filesystem::path& folder);

}  // namespace MeshExportToObj
