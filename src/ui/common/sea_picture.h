// The sea of a level as its row shows it, in the light in which the battle will be fought.
#pragma once

#include <fmt/format.h>

#include <string>

// Each battle scene has one for each time of day. They are views of the scenes themselves.
inline std::string SeaPicture(const std::string& battleScene, int dayTime) {
    return fmt::format("Assets/InnerResources/Textures/Sea/{}_{}", battleScene, dayTime);
}
