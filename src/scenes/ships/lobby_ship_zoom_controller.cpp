/*
 * Keeps one zoom value from 0 to 1 and derives both the camera's field of view and its local z
 * from it. Pinches change the zoom in Update, while the setup methods tween the field of view to
 * suit a ship and then convert the result back to a zoom. Pinches are ignored while mTween is set.
 */
#include "scenes/ships/lobby_ship_zoom_controller.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "framework/quality/quality_setting_interface.h"

void LobbyShipZoomController::InitOnAwake() {
    if (!TargetCamera) TargetCamera = Owner().GetComponent<Camera>();
}

void LobbyShipZoomController::OnEnable() {
    // With the default ranges, zoom 0 gives a field of view of 50 and z -10 at the next Update.
    mCurrentZoom = 0;
    QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario::ShipExhibition);
}

void LobbyShipZoomController::OnDisable() {
    if (mTween) mTween->Kill();
    QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario::Lobby);
    mUse.DropAll();
}

void LobbyShipZoomController::Update() {
    // A ratio of 1 keeps the zoom. With ZoomSpeed 0.1, a ratio of 1.01 lowers it by 0.1.
    if (!mTween) SetZoom(mCurrentZoom + ZoomSpeed * (Fingers::PinchRatio(mUse.Passed()) - 1) * -100);
}

void LobbyShipZoomController::SetZoom(float zoom) {
    mCurrentZoom = std::clamp(zoom, 0.0f, 1.0f);
    if (!TargetCamera) return;
    TargetCamera->fieldOfView = glm::mix(FOVRange.x, FOVRange.y, mCurrentZoom);
    Vector3 place = TargetCamera->Owner().LocalPosition();
    place.z = glm::mix(CameraZRange.x, CameraZRange.y, mCurrentZoom);
    TargetCamera->Owner().SetLocalPosition(place);
}

void LobbyShipZoomController::SetupShipCameraFov(const Vector3& shipMeshSize) {
    // With the default range, a length of 20 gives a share of 0.5 and so 60 degrees.
    const float share = std::clamp((shipMeshSize.z - FOVRange.z) / (FOVRange.w - FOVRange.z), 0.0f, 1.0f);
    // Only the field of view changes during this tween; z follows when it completes.
    TweenFov(glm::mix(FOVRange.x, FOVRange.y, share),
             Guard(this, [this](float fov) { TargetCamera->fieldOfView = fov; }));
}

void LobbyShipZoomController::SetupShipCameraConfig(ShipSizeTypeEnum shipSize) {
    if (const ShipCameraConfig* config = GetShipCameraConfig(shipSize))
        TweenFov(config->CameraFov, Guard(this, &LobbyShipZoomController::ZoomToFov));
}

void LobbyShipZoomController::TweenFov(float to, Callback<void(float)> step) {
    if (!TargetCamera) return;
    if (mTween) mTween->Kill();
    // Completion must store the zoom, or the next Update would put back the old field of view.
    mTween = &TweenValue(TargetCamera->fieldOfView, to, 1, step).OnComplete(Guard(this, [this, to] { ZoomToFov(to); }));
}

GATHERED(TextTypes& types) { types.AddComponent<LobbyShipZoomController>("LobbyShipZoomController"); }
