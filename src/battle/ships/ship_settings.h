// Dimensions for creating ships, such as the lengths of the size classes.
#pragma once

#include "engine/assets/fields.h"

struct ShipSettings : DataAsset {
    float ShipSizeM = 12, ShipSizeL = 15, ShipSizeXL = 18, ShipSizeXXXL = 25;
    float ShipMin = 10, ShipMax = 60, RemapMin = 40, RemapMax = 50;
    FIELDS(ShipSizeM, ShipSizeL, ShipSizeXL, ShipSizeXXXL, ShipMin, ShipMax, RemapMin, RemapMax)

    static const ShipSettings* instance();  // null if it cannot be loaded
};
