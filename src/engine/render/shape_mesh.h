// Models as text: a ".mesh" file is a list of simple coloured shapes.
//
//     Mesh "Lighthouse" {
//         cylinder { at = (0, 0, 0), radius = 2, top = 1.2, height = 9, sides = 8, color = (0.9, 0.9, 0.85) }
//         box { at = (0, 9, 0), size = (2, 1.5, 2), color = (1, 0.8, 0.3), euler = (0, 45, 0) }
//     }
//
// Every shape has at (the centre of its base), euler, scale and color. `copies` repeats it, each time moved by `step`;
// `mirror` adds one on the other side (x). With `unwrapped = true`, the mesh has texture coordinates for a lightmap.
#pragma once

#include <memory>
#include <string>

#include "engine/render/mesh.h"

std::shared_ptr<Mesh> ReadShapes(const std::string& text, const std::string& path);
