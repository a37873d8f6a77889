// Small components for cameras and objects of scenes.
#pragma once

#include "engine/render/camera.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

Vector2 GetScreenPos(const Camera& camera, const Vector3& position);  // pixels from the top left

// The wider the screen, the less is visible vertically.
class AutoChangeFovByScreenRatio : public Component {
public:
    Vector2 MinMaxRatio{1.3333334f, 2.2f};
    Vector2 MinMaxFov{15, 30};
    FIELDS(MinMaxRatio, MinMaxFov)

    float CalculateCameraFov() const;
    void Awake() override { Fit(); }
    void Update() override;

private:
    void Fit();

    int mLastWidth = 0, mLastHeight = 0;
};

// When enabled, activates its CameraRoot and deactivates the one that was active before, even in another scene.
class AutoCameraSwitcher : public Component {
public:
    static inline bool Pause = false;  // if true, the active CameraRoot stays active

    Ref<SceneObject> CameraRoot;  // if null, the component's own object
    FIELDS(CameraRoot)

private:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    static inline Ref<SceneObject> sCurrentCameraRoot;
};

// For objects that are only needed while editing the scene.
class DestroyOnPlay : public Component {
    void Awake() override { Owner().DestroyNow(); }
};

class RotateSelf : public Component {
public:
    float RotateSpeed = 10;  // degrees per second
    Vector3 RotateAxis{0, 1, 0};
    FIELDS(RotateSpeed, RotateAxis)

    void Update() override;
};
