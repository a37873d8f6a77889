// A fixed camera in front of a ship, which the player can zoom.
#pragma once

#include "engine/fingers.h"
#include "engine/render/camera.h"
#include "engine/scene/mono_singleton.h"
#include "scenes/ships/ship_camera_config.h"

class LobbyShipZoomController : public MonoSingleton<LobbyShipZoomController> {
public:
    Ref<Camera> TargetCamera;  // if null, the camera on the same object
    float ZoomSpeed = 0;
    // Minimum and maximum field of view in degrees, followed by the ship lengths at which they apply.
    Vector4 FOVRange{50, 70, 10, 30};
    Vector2 CameraZRange{-10, -6};
    std::vector<ShipCameraConfig> ShipCameraConfigs;
    FIELDS(TargetCamera, ZoomSpeed, FOVRange, CameraZRange, ShipCameraConfigs)

    void SetZoom(float zoom);  // from 0 to 1
    void SetupShipCameraFov(const Vector3& shipMeshSize);
    void SetupShipCameraConfig(ShipSizeTypeEnum shipSize);
    const ShipCameraConfig* GetShipCameraConfig(ShipSizeTypeEnum shipSize) const {
        return FindShipCameraConfig(ShipCameraConfigs, shipSize);
    }

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void InitOnAwake() override;
    void ZoomToFov(float fov) { SetZoom((fov - FOVRange.x) / (FOVRange.y - FOVRange.x)); }
    void TweenFov(float to, Callback<void(float)> step);

    FingerFilter mUse;
    float mCurrentZoom = 0;
    Ref<Tween> mTween;
};
