// Paths of assets as other assets name them.
#pragma once

#include <string>
#include <string_view>

// "Ships/Boat.prefab" gives "Ships/Boat". Loaders add the extension of what they load.
inline std::string GetPathWithoutExt(std::string_view path) {
    const size_t dot = path.rfind('.');
    const size_t slash = path.rfind('/');
    const bool hasExtension = dot != path.npos && (slash == path.npos || dot > slash);
    return std::string(hasExtension ? path.substr(0, dot) : path);
}
