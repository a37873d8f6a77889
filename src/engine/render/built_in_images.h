// Pictures that shaders use where a material names none. All but the plain ones can be laid side by side without a
// seam.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/image.h"

// "white", "clear", "puff" (a ball of smoke), "noise" (red: soft clouds, green: round puffs) or "waves" (red and green:
// the slope of rippled water, 0.5 for none).
std::shared_ptr<Image> MakeBuiltInImage(const std::string& name);
