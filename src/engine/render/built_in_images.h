// Images that shaders use if a material sets none.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/image.h"

// "white", "clear", "puff" (a ball of smoke), "noise" (red: soft clouds, green: round puffs) or "waves" (red and green:
// slope of rippled water, 0.5 for none).
std::shared_ptr<Image> MakeBuiltInImage(const std::string& name);
