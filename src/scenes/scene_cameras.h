// Small components that scenes carry on their cameras and objects.
#pragma once

#include "engine/render/camera.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

Vector2 GetScreenPos(const Camera& camera, const Vector3& position);  // pixels from the top left

// Fits the view to the screen: the wider it is, the less is seen from top to bottom.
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

// Of all camera rigs of the loaded scenes, the one that was enabled last owns the view.
class AutoCameraSwitcher : public Component {
public:
    static inline bool Pause = false;  // the rig that has the view keeps it

    Ref<SceneObject> CameraRoot;  // its own object when not set
    FIELDS(CameraRoot)

private:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

    static inline Ref<SceneObject> sCurrentCameraRoot;
};

// For objects that only the people who build the scene need.
class DestroyOnPlay : public Component {
    void Awake() override { Owner().DestroyNow(); }
};

// Spins.
class RotateSelf : public Component {
public:
    float RotateSpeed = 10;  // degrees a second
    Vector3 RotateAxis{0, 1, 0};
    FIELDS(RotateSpeed, RotateAxis)

    void Update() override;
};
