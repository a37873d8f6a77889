// Rotates a ship, or the camera in front of it, with a finger, in scenes without a LobbyShipCameraController. Only
// works while a window allows it.
#pragma once

#include "engine/fingers.h"
#include "engine/scene/component.h"

class TurnedByFinger : public Component {
public:
    float Speed = 0;               // full turns per unit of Fingers::ScaledDelta
    Vector2 Range{-10000, 10000};  // degrees from the initial rotation
    FIELDS(Speed, Range)

    void Start() override;
    void Update() override;

private:
    FingerFilter mUse;
    Vector3 mStart{0};
    float mTurned = 0;
};
