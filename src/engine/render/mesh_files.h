// Reads meshes as modelling programs write them.
#pragma once

#include <memory>
#include <string>

#include "engine/render/mesh.h"

// Both throw std::runtime_error when the file cannot be read.
std::shared_ptr<Mesh> ReadObj(const std::string& bytes, const std::string& path);
std::shared_ptr<Mesh> ReadGltf(const std::string& bytes, const std::string& path);  // with a skin: a SkinnedMesh
