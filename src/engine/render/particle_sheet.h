// Pictures for particles and trails as text: a ".sheet" file is painted when it is loaded, in white and greys.
//
//     Sheet { look = Cloud, columns = 4, rows = 4, frameSize = 64, seed = 1 }
//
// Cloud billows, and frays from the first frame to the last. Glow is a soft spot, Star one with rays, Ring a ragged
// wave, and Band is soft at the top and the bottom, for trails and lines. Overcast is for a sky dome: dark clouds,
// which hide so much of the sky as `cover` says.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/image.h"

std::shared_ptr<Image> PaintParticleSheet(const std::string& text, const std::string& path);
