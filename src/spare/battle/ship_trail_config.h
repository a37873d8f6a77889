// A trail of wave particles behind a ship. A faster ship emits more of them per second.
#pragma once

#include "battle/ships/ship_trails.h"

struct ShipTrailConfig : SpeedDrivenEmitters {
    std::string TrailWavePrefabPath;
    Ref<SceneObject> TrailPosition;
    FIELDS(TrailWavePrefabPath, TrailPosition, EmitRateMinMax)

    void Initialize();
};
