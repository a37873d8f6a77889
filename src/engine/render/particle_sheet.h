// Images of particles and trails, painted in white and greys from a ".sheet" file:
//
//     Sheet { look = Cloud, columns = 4, rows = 4, frameSize = 64, seed = 1 }
//
// Cloud billows, and dissolves from the first frame to the last. Glow is a soft spot, Star has rays, Ring is a ragged
// shock wave, and Band is for trails and lines. Overcast is for a sky dome: dark clouds that hide the share `cover` of
// the sky.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/image.h"

std::shared_ptr<Image> PaintParticleSheet(const std::string& text, const std::string& path);
