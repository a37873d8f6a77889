/*
 * Finds the camera rig and the player's input manager by the names of their scene objects, then
 * forwards calls to them. The references are checked on each call, so a scene without them yields
 * false, a zero vector or no effect.
 */
#include "battle/camera/camera_controller.h"

#include "engine/screen.h"

void BattleCameraController::Init() {
    SceneObject* rig = SceneObject::Find("BattleCamera");
    if (!rig) return;
    CameraRigController = rig->GetComponent<BattleCameraRigController>();
    if (SceneObject* input = SceneObject::Find("BattleInputManager"))
        BattleCameraInputController = input->GetComponent<BattleInputManager>();
    if (BattleCameraInputController) BattleCameraInputController->Initialize(CameraRigController);
}

bool BattleCameraController::AcceptUserControlCamera() const {
    return BattleCameraInputController && BattleCameraInputController->AcceptUserInput;
}

void BattleCameraController::SetAcceptUserControlCamera(bool isAccepted) {
    if (BattleCameraInputController) BattleCameraInputController->AcceptUserInput = isAccepted;
}

void BattleCameraController::TransformToTarget(const Vector3& targetPos, float transTime) const {
    if (CameraRigController) CameraRigController->TransformToTarget(targetPos, transTime);
}

Vector3 BattleCameraController::WorldToScreenPos(const Vector3& worldPos) const {
    const Camera* camera = BattleCamera();
    if (!camera) return Vector3(0);
    const Vector3 point = camera->WorldToScreen(worldPos);
    // The camera counts y from the bottom, so it is subtracted from the height: on a screen 720
    // pixels high, 100 becomes 620.
    return {point.x, static_cast<float>(Screen::Instance().height) - point.y, point.z};
}
