// What is loaded from files and shared by all who use it: pictures, meshes, materials, prefabs, records.
#pragma once

#include <string>

#include "base/tracked.h"

struct Asset : Tracked {
    virtual ~Asset() = default;

    std::string name;  // of its file, without folders and extension
    std::string path;
};

// A typed record read from a text file: `GunBulletMoveConfig { ProjectileSpeed = 30 }`. One object per path, which code
// may write to. Its class lists its FIELDS, and its .cpp file enters it in a GATHERED(TextTypes&) block.
struct DataAsset : Asset {
    virtual void OnLoaded() {}  // its fields are filled
};
