// Access to the battle's camera, and to the player's control of the camera.
#pragma once

#include "battle/camera/battle_input.h"
#include "battle/camera/camera_rig.h"

class BattleCameraController {
public:
    Ref<BattleCameraRigController> CameraRigController;  // null if the scene has none
    Ref<BattleInputManager> BattleCameraInputController;

    void Init();
    Camera* BattleCamera() const { return CameraRigController ? CameraRigController->TargetCamera : nullptr; }

    bool AcceptUserControlCamera() const;
    void SetAcceptUserControlCamera(bool isAccepted);

    void TransformToTarget(const Vector3& targetPos, float transTime) const;
    // Returns pixels from the top left; z: distance in front of the camera.
    Vector3 WorldToScreenPos(const Vector3& worldPos) const;
};
