// Positions of the expedition's levels on its map, along a winding path.
#pragma once

#include "engine/render/camera.h"
#include "engine/scene/mono_singleton.h"

class ExpeditionItemsAnchor : public MonoSingleton<ExpeditionItemsAnchor> {
public:
    Ref<SceneObject> BottomLeftPoint, BottomRightPoint, TopCenterPoint;
    Ref<SceneObject> CameraTrans;
    Ref<Camera> MainCamera;
    bool IsOptimize = false;  // calls OnCameraMove only if the camera's z has changed
    float CameraStartPositionZ = 254;
    int mRowMembers = 5;
    float mVisableExtension = 100;  // margin around the screen that still counts as visible
    float mSlope = 0.5f;
    float CardZoom = 1.3f, CardMiniScale = 0.5f;
    FIELDS(BottomLeftPoint, BottomRightPoint, TopCenterPoint, CameraTrans, MainCamera, IsOptimize, CameraStartPositionZ,
           mRowMembers, mVisableExtension, mSlope, CardZoom, CardMiniScale)

    Callback<void()> OnCameraMove;

    void SetData(int amount);  // amount: number of levels
    Vector3 GetItemPosition3D(int index, bool isLast) const;
    Vector2 GetScreenPos(const Vector3& position) const;  // in UI units
    bool IsVisiblePoint(const Vector3& position) const;
    void SetCamerPos(int index);

    void Update() override;

private:
    float mXDis = 0, mZDis = 0, mWave = 0, mLastCameraZ = 1;
};
