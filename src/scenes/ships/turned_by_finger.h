// Turns a ship, or the camera before her, where the stage's own camera (LobbyShipCameraController) does not show her.
// Like that one it follows a finger beside the UI, while a window lets the player turn her.
#pragma once

#include "engine/fingers.h"
#include "engine/scene/component.h"

class TurnedByFinger : public Component {
public:
    float Speed = 0;               // as that of the stage: in turns
    Vector2 Range{-10000, 10000};  // in degrees from where it stands
    FIELDS(Speed, Range)

    void Start() override;
    void Update() override;

private:
    FingerFilter mUse;
    Vector3 mStart{0};
    float mTurned = 0;
};
