// Field of view of a camera for ships of a size class.
#pragma once

#include "battle/ships/ship_config.h"

struct ShipCameraConfig {
    ShipSizeTypeEnum ShipSize = ShipSizeTypeEnum::ShipSizeL;
    float CameraFov = 0;
    FIELDS(ShipSize, CameraFov)
};

// Returns the first entry for this size of ship, or null.
inline const ShipCameraConfig* FindShipCameraConfig(const std::vector<ShipCameraConfig>& configs,
                                                    ShipSizeTypeEnum shipSize) {
    const auto found = std::ranges::find(configs, shipSize, &ShipCameraConfig::ShipSize);
    return found == configs.end() ? nullptr : &*found;
}
