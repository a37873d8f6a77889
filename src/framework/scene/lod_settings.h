// Distances from which models use simpler versions.
#pragma once

#include "base/names.h"
#include "engine/assets/asset.h"

struct LodSettings : DataAsset {
    static constexpr int LOD_LEVEL_COUNT = 2;
    static constexpr int MAX_LOD_LEVEL = LOD_LEVEL_COUNT - 1;

    float Lod1CameraDistance = 50;
    float Lod2CameraDistance = 100;
    FIELDS(Lod1CameraDistance, Lod2CameraDistance)

    // Returns the level of detail, 0 or 1, for a squared distance to the camera.
    static int GetLodIndex(float sqrDisToCamera);
};
