// The camera around the ship on the stage. The player rotates, tilts and zooms it. It can move to the ship's flag, and
// is disabled while a timeline presents a new ship.
#pragma once

#include "engine/fingers.h"
#include "engine/motion/timeline_player.h"
#include "engine/render/camera.h"
#include "engine/render/lens_flare.h"
#include "engine/scene/mono_singleton.h"
#include "scenes/ships/ship_appear_events.h"
#include "scenes/ships/ship_camera_config.h"

enum class ShipCameraPosType { Left, Middle };  // position of the ship on the screen

class LobbyShipCameraController : public MonoSingleton<LobbyShipCameraController> {
public:
    Ref<SceneObject> ShipRoot;
    Ref<SceneObject> Station;              // parent of the camera while it looks at a flag
    Ref<SceneObject> CameraRotationPoint;  // usual parent of the camera; sets its pitch
    Ref<SceneObject> FakePointTrans;       // where the camera would be if it didn't look at a flag
    Ref<Camera> TargetCamera;
    Ref<LensFlare> FlareBatch;
    Ref<TimelinePlayer> ShowShipPlayableDirector;
    Ref<SceneObject> ShowShipDump, ReceiveShipEffectDump;  // parents of the presented ship, and of its stars
    Ref<SceneObject> ShowShipDolly;                        // moves the timeline's camera; scaled to the ship's length
    float CameraRootXOffset = 0;                           // distance of the pivot from bow and stern
    float LeftShiftScale = 1;  // sideways shift of the camera that puts the ship on the left
    Vector2 FOVRange{50, 70}, CameraZRange{-10, -6}, PitchRotationRange{2, 90}, CameraPitchRange{-20, 0};
    Vector3 TargetShipRotation{15, 0, 0}, ShipFlagRotation{20, 0, 0};
    std::vector<ShipCameraConfig> ShipCameraConfigs;
    float RotationSpeed = 0, PitchSpeed = 0, ZoomSpeed = 0;
    float AnimStartPos = 0, FlagTimePoint = 0.68f;  // camera angles in full turns from the bow
    float DefaultFov = 43;
    FIELDS(ShipRoot, Station, CameraRotationPoint, FakePointTrans, TargetCamera, FlareBatch, ShowShipPlayableDirector,
           ShowShipDump, ReceiveShipEffectDump, ShowShipDolly, CameraRootXOffset, LeftShiftScale, FOVRange,
           CameraZRange, PitchRotationRange, CameraPitchRange, TargetShipRotation, ShipFlagRotation, ShipCameraConfigs,
           RotationSpeed, PitchSpeed, ZoomSpeed, AnimStartPos, FlagTimePoint, DefaultFov)

    bool EnableInteraction = false;
    bool DisableCameraEnableOneActiveSceneChanged = false;

    // The camera is enabled while a nation's scene or one of `names` is active.
    void SetShipScenes(std::vector<std::string> names) { mShipScenes = std::move(names); }
    void SetEnable(bool enable);

    // --- The view
    void ResetCamera(float tweenTime);
    void SetShipCameraPosition(ShipCameraPosType posType);
    void SetShipMeshSize(const Vector3& size);
    void SetupShipCameraConfig(ShipSizeTypeEnum shipSize);
    void SetShipCameraConfig(float tweenTime, const ShipCameraConfig* config);
    const ShipCameraConfig* GetShipCameraConfig(ShipSizeTypeEnum shipSize) const {
        return FindShipCameraConfig(ShipCameraConfigs, shipSize);
    }
    void SetFlagCamera(const Vector3& flagPoint);  // looks at the flag until ResetCamera is called

    // --- The presentation
    LobbyShipAppearEventHandler& ShipAppearEventHandler() const;
    // Starts the timeline at its marker `type`.
    void PlayShowShipTimeline(ReceivedShipSignalType type, Callback<void()> onEndCallback);
    void PauseShowShipTimeline(bool pause);
    void KillPlayShowShipTimeline();  // completes the timeline immediately

    void Start() override;
    void Update() override;

private:
    void OnActiveSceneChanged(const std::string& before, const std::string& now);
    void UnAnimationSample(float time);
    void AnimationSample(float time);
    void UpdatePitch(float delta);
    void ApplyZoom(float zoom);
    float ZoomOf(float fov) const { return (fov - FOVRange.x) / (FOVRange.y - FOVRange.x); }
    void Level(float pitch);
    void LeaveFlag(float tweenTime);
    void MoveToFlag(float share);
    SceneObject& CameraTrans() const { return TargetCamera->Owner(); }

    FingerFilter mUse;
    std::vector<std::string> mShipScenes;
    Vector3 mShipMeshSize{0}, mFlagPoint{0};
    ShipCameraPosType mShipCameraPosType = ShipCameraPosType::Middle;
    float mCurrentTime = 0;  // camera angle in full turns
    float mCurrentPitchRotation = 0, mTargetCameraPitch = 0, mCurrentZoom = 0;
    bool mIsShipAnimating = false, mIsFlagCamera = false, mIsFlagAnimating = false;
    Ref<Tween> mShowShipTween;
};
