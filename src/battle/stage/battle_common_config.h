// Settings for all battles: the height of the status bars above ships.
#pragma once

#include "engine/curve.h"

struct ShipNamePositionConfig {
    Curve ShipNamePositionCurve, ShipNamePositionFovCurve;
    Vector2 MinMaxCameraZ{0, 1}, MinMaxPositionHeight{0}, MinMaxCameraFov{0, 1}, MinMaxHeightOffsetByFov{0};
    float MaxHeightOffsetByFov = 0;
    FIELDS(ShipNamePositionCurve, ShipNamePositionFovCurve, MinMaxCameraZ, MinMaxPositionHeight, MinMaxCameraFov,
           MinMaxHeightOffsetByFov, MaxHeightOffsetByFov)

    float GetShipNamePositionHeight(float currentCameraZ, float currentCameraFov) const;
};

struct BattleCommonConfigAsset : DataAsset {
    ::ShipNamePositionConfig ShipNamePositionConfig;
    FIELDS(ShipNamePositionConfig)

    static const BattleCommonConfigAsset* sInstance();  // null until the first battle has loaded it
    static void sInitialize(const BattleCommonConfigAsset& asset);
};
