// The camera over the port. The player drags and zooms it, and windows move it to a building and back.
#pragma once

#include <any>

#include "base/event.h"
#include "engine/box_collider.h"
#include "engine/curve.h"
#include "engine/fingers.h"
#include "engine/render/camera.h"
#include "engine/scene/mono_singleton.h"
#include "framework/quality/quality_type.h"
#include "scenes/ground_camera.h"
#include "scenes/lobby_buildings.h"

class LobbyCameraController : public MonoSingleton<LobbyCameraController> {
public:
    Ref<SceneObject> BackGroundObj;  // visible behind ships in formation views
    std::vector<Ref<SceneObject>> TrainingShipSlotList, DefendShipSlotList;
    float MovementSpeed = 1;     // units per second when moved by code; also scales the glide after a swipe
    float MovementDamping = -1;  // if negative, not damped
    float FocusTweenTime = 1;
    bool EnableRotation = false;
    float RotationSpeed = 1;
    int RotationAngleRange = 360;
    Vector2 FovRange{15, 70}, FadeRange{0.2f, 0.3f};
    float FovSpeed = 1, FovDamping = -1;
    Curve PitchCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}};         // determines the camera's height and pitch from the zoom
    Vector2 HeightRange{20, 500}, PitchAngleRange{20, 45};  // x: zoomed in, y: zoomed out
    float SwipeSensitivity = 1, SwipeDamping = -1;
    Ref<BoxCollider> MovementCollider;  // limits the centre of the view
    Vector2 UIZoomScaleRange{1, 2};
    bool UseFixedUpdate = false;
    FIELDS(BackGroundObj, TrainingShipSlotList, DefendShipSlotList, MovementSpeed, MovementDamping, FocusTweenTime,
           EnableRotation, RotationSpeed, RotationAngleRange, FovRange, FadeRange, FovSpeed, FovDamping, PitchCurve,
           HeightRange, PitchAngleRange, SwipeSensitivity, SwipeDamping, MovementCollider, UIZoomScaleRange,
           UseFixedUpdate)

    Event<const Vector3&> OnMove;
    Event<> OnFadeIn, OnFadeOut, OnZoomChanged;

    Camera* MainCamera() const { return mCamera; }
    SceneObject& MainCameraTrans() const { return mCamera->Owner(); }
    float ZoomUIScale() const { return mZoomUIScale; }

    void SetCameraEnable(bool enable);

    // Never calls back for an unknown building, for one without a focus point, or while the camera is already moving.
    void FocusBuilding(int cfgId, Callback<void()> onCompleted = {});
    bool IsFocusing() const { return mIsFocusing; }
    void RevertLastFocus(Callback<void()> onCompleted = {});
    void MoveToBuilding(int cfgId, Callback<void()> onCompleted = {});
    void MoveTo(const Vector3& worldPosition, Callback<void()> onCompleted = {});
    void ResetCamera();

    Vector3 CameraViewCenterToWorldPoint(const Vector3& cameraPosition) const;  // returns a point on the ground
    Vector3 WorldToCameraViewCenterDirection(const Vector3& cameraPosition) const {
        return cameraPosition - CameraViewCenterToWorldPoint(cameraPosition);
    }

    void OnEnable() override;
    void OnDisable() override;
    void Start() override;
    void Update() override;
    void FixedUpdate() override;

private:
    void InitOnAwake() override;

    void OnQualityChanged(QualityTypeEnum tier);
    void OnFingerDown(const Finger& finger);
    void OnFingerUp(const Finger& finger);
    bool IsValidFinger(const Finger& finger) const;

    void UpdateCamera(float seconds);
    void Rotate(const std::vector<Finger>& fingers, float seconds);
    void Limit(float seconds);
    void ApplyCamera();
    void DoFocus(const CameraFocusInfo& to, float seconds, Callback<void()> onCompleted);
    CameraFocusInfo Here() const;
    float ZoomScaleAt(float fov) const;

    Ref<Camera> mCamera;
    Vector3 mDesiredPosition{0}, mDesiredEuler{0}, mDesiredRotDirection{0};
    FingerFilter mFilter;
    GroundDrag mDrag;
    float mDesiredFov = 0, mTotalRotateAngle = 0, mZoomUIScale = 1;
    Vector3 mStartWorldToCameraDirection{0};
    CameraFocusInfo mInitial, mFocusStart;
    float mFocusTime = 0;
    bool mIsEnable = true, mIsFocusing = false;
    Vector2 mFadeFov{0};
};
