// What all battles share: how high above a ship her bars float.
#pragma once

#include "engine/curve.h"

struct ShipNamePositionConfig {
    Curve ShipNamePositionCurve, ShipNamePositionFovCurve;  // both over the camera's distance, from 0 to 1
    Vector2 MinMaxCameraZ{0, 1}, MinMaxPositionHeight{0}, MinMaxCameraFov{0, 1}, MinMaxHeightOffsetByFov{0};
    float MaxHeightOffsetByFov = 0;
    FIELDS(ShipNamePositionCurve, ShipNamePositionFovCurve, MinMaxCameraZ, MinMaxPositionHeight, MinMaxCameraFov,
           MinMaxHeightOffsetByFov, MaxHeightOffsetByFov)

    float GetShipNamePositionHeight(float currentCameraZ, float currentCameraFov) const;
};

struct BattleCommonConfigAsset : DataAsset {
    ::ShipNamePositionConfig ShipNamePositionConfig;
    FIELDS(ShipNamePositionConfig)

    static const BattleCommonConfigAsset* sInstance();  // null until a battle has loaded it; then it stays
    static void sInitialize(const BattleCommonConfigAsset& asset);
};
