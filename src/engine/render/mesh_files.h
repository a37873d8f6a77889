#pragma once

#include <memory>
#include <string>

#include "engine/render/mesh.h"

std::shared_ptr<Mesh> ReadObj(const std::string& bytes, const std::string& path);
// Returns a SkinnedMesh if the file has a skin.
std::shared_ptr<Mesh> ReadGltf(const std::string& bytes, const std::string& path);
