/*
 * Builds a sea texture's asset path: "Bay" and 2 end in "Sea/Bay_2".
 */
#pragma once

#include <fmt/format.h>

#include <string>

inline std::string SeaPicture(const std::string& battleScene, int dayTime) {
    return fmt::format("Assets/InnerResources/Textures/Sea/{}_{}", battleScene, dayTime);
}
