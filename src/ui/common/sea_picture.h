// The picture of a level's sea, with the light of the battle.
#pragma once

#include <fmt/format.h>

#include <string>

// Returns the picture for a battle scene and time of day.
inline std::string SeaPicture(const std::string& battleScene, int dayTime) {
    return fmt::format("Assets/InnerResources/Textures/Sea/{}_{}", battleScene, dayTime);
}
