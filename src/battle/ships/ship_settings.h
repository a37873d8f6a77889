// Dimensions for creating ships: the lengths of the size classes, and how real lengths are mapped to a smaller range.
#pragma once

#include "engine/assets/fields.h"

struct ShipSettings : DataAsset {
    float ShipSizeM = 12, ShipSizeL = 15, ShipSizeXL = 18, ShipSizeXXXL = 25;
    float ShipMin = 10, ShipMax = 60, RemapMin = 40, RemapMax = 50;
    FIELDS(ShipSizeM, ShipSizeL, ShipSizeXL, ShipSizeXXXL, ShipMin, ShipMax, RemapMin, RemapMax)

    static const ShipSettings* instance();  // null if it cannot be loaded
};
