// One wave behind a ship, whose rate is her speed. Her wake is a ShipHeadTrailConfig in its place.
#pragma once

#include "battle/ships/ship_trails.h"

struct ShipTrailConfig : SpeedDrivenEmitters {
    std::string TrailWavePrefabPath;
    Ref<SceneObject> TrailPosition;
    FIELDS(TrailWavePrefabPath, TrailPosition, EmitRateMinMax)

    void Initialize();
};
