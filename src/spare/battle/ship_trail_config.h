// A single wave behind a ship, whose rate depends on the ship's speed.
#pragma once

#include "battle/ships/ship_trails.h"

struct ShipTrailConfig : SpeedDrivenEmitters {
    std::string TrailWavePrefabPath;
    Ref<SceneObject> TrailPosition;
    FIELDS(TrailWavePrefabPath, TrailPosition, EmitRateMinMax)

    void Initialize();
};
