// Moves the battle's camera: it follows the fleets and the player's fingers, and shakes.
#pragma once

#include "engine/render/camera.h"
#include "engine/rig/camera_brain.h"
#include "engine/rig/impulses.h"

// Returns fovMinMax.x if the screen's aspect ratio is at least maxScreenRatio, fovMinMax.y if it is 4:3, and
// interpolates in between.
float FovForScreen(const Vector2& fovMinMax, float maxScreenRatio);

struct DummyCameraTrans {
    static constexpr float MinScreenRatio = 1.3333334f, MaxScreenRatio = 2.1f;

    Vector3 CameraRootPosition{0};
    Quaternion CameraRootRotation = kNoRotation;
    Vector3 CameraDefaultOffset{0};
    Quaternion CameraDefaultRotation = kNoRotation;
    Vector2 CameraFovMinMax{30, 40};
    FIELDS(CameraRootPosition, CameraRootRotation, CameraDefaultOffset, CameraDefaultRotation, CameraFovMinMax)

    float CameraFov() const { return FovForScreen(CameraFovMinMax, MaxScreenRatio); }
};

// How far the camera moves when the player drags or pinches.
struct UserCameraControl {
    float RotationSpeed = 0.15f;
    Vector2 RotationMinMax{-40, 50};
    float PitchSpeed = 0.15f;
    Vector2 PitchMinMax{-5, 8};
    float ZoomSpeed = 0.3f;
    Vector2 ZoomMinMax{-20, 10};
    FIELDS(RotationSpeed, RotationMinMax, PitchSpeed, PitchMinMax, ZoomSpeed, ZoomMinMax)
};

struct CustomImpulseConfigAsset : DataAsset {
    ::ImpulseDefinition ImpulseDefinition;
    FIELDS(ImpulseDefinition)
};

struct ImpulseSourceController {
    Ref<ImpulseSource> CriticalHitImpulseSource, CustomImpulseSource;
    FIELDS(CriticalHitImpulseSource, CustomImpulseSource)

    void TriggerCriticalHitImpulse(float force) const;
    void TriggerCustomImpulse(const CustomImpulseConfigAsset& asset, std::shared_ptr<NoiseSignal> impulseSignal,
                              float force) const;
};

class BattleCameraRigController : public Component {
public:
    // Each object is the parent of the next one. The main virtual camera follows AnimRoot.
    Ref<SceneObject> Root, UserPositionOffset, UserRotationOffset, AnimRoot;
    Ref<Camera> TargetCamera;
    ImpulseSourceController ImpulseController;
    DummyCameraTrans TargetCameraTransInfo;
    UserCameraControl UserCameraControlConfig;
    Ref<VirtualCamera> MainVirtualCamera, BattleEndVirtualCamera, BattleEndVirtualCamera_pvp;
    std::vector<std::shared_ptr<CameraBlendTable>> CameraBlenderSettings;  // one for each selectable battle speed
    FIELDS(Root, UserPositionOffset, UserRotationOffset, AnimRoot, TargetCamera, ImpulseController,
           TargetCameraTransInfo, UserCameraControlConfig, MainVirtualCamera, BattleEndVirtualCamera,
           BattleEndVirtualCamera_pvp, CameraBlenderSettings)

    CameraBrain* Brain() const { return TargetCamera ? TargetCamera->Owner().GetComponent<CameraBrain>() : nullptr; }
    void UpdatePostProcess();
    void UpdateCameraBlenderWithIndex(int index);

    // --- Selecting the live camera
    void InitBattleCamera();
    void ShowBattleEndCamera(SceneObject* followAndLookAt);
    void ShowBattleEndPvpCamera(SceneObject* followAndLookAt);
    void HideBattleEndCamera();
    void HideAllBattleCameras();

    // --- Position of the main camera: as close as the fleets allow. The layout's camera only provides the direction.
    void FrameFleets(const std::vector<Vector3>& points);  // points to keep in view, relative to Root
    void InitVirtualCameraProperties(const VirtualCamera* vcam, float fov, float backDistance);
    void VirtualCameraMoveToFinalLocation(float duration, Callback<void()> action);
    void FollowFleets();  // call every frame: ships may join and the window may be resized
    void UpdateCameraRootPosition(const DummyCameraTrans& info);
    void TransformToTarget(const Vector3& targetPos, float transTime);

    // --- Input
    void InitUserCameraControlConfig(const UserCameraControl& config) { UserCameraControlConfig = config; }
    void UpdateUserRotationAndPitch(const Vector2& deltaFingerMove);
    void UpdateUserZoom(float deltaFingerPinch);

    void OnEnable() override;
    void OnDisable() override;

private:
    struct Stand {
        Vector3 camera, lookAt;  // local positions
    };

    Stand FindStand() const;
    void ShowOnlyMainCamera(bool isShown);

    std::vector<Vector3> mFleetPoints;
    Vector3 mSight{0, -0.38f, 0.92f};  // viewing direction of the level's virtual camera
    bool mIsComing = false;            // true while the camera has yet to reach its usual position
};
