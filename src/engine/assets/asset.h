// Base class of everything loaded from files and shared.
#pragma once

#include <string>

#include "base/tracked.h"

struct Asset : Tracked {
    virtual ~Asset() = default;

    std::string name;  // file name without folders and extension
    std::string path;
};

// A typed record read from a text file: `GunBulletMoveConfig { ProjectileSpeed = 30 }`. All users of a path share one
// object. The class lists its FIELDS; its .cpp file registers it in a GATHERED(TextTypes&) block.
struct DataAsset : Asset {
    virtual void OnLoaded() {}  // called after the fields have been read from the file
};
