// Where the levels of the expedition stand on its map: on a path that winds back and forth towards the horizon.
#pragma once

#include "engine/render/camera.h"
#include "engine/scene/mono_singleton.h"

class ExpeditionItemsAnchor : public MonoSingleton<ExpeditionItemsAnchor> {
public:
    Ref<SceneObject> BottomLeftPoint, BottomRightPoint, TopCenterPoint;
    Ref<SceneObject> CameraTrans;
    Ref<Camera> MainCamera;
    bool IsOptimize = false;  // tells of camera moves only when its z has changed
    float CameraStartPositionZ = 254;
    int mRowMembers = 5;
    float mVisableExtension = 100;  // what is so far beyond the screen still counts as visible
    float mSlope = 0.5f;
    float CardZoom = 1.3f, CardMiniScale = 0.5f;
    FIELDS(BottomLeftPoint, BottomRightPoint, TopCenterPoint, CameraTrans, MainCamera, IsOptimize, CameraStartPositionZ,
           mRowMembers, mVisableExtension, mSlope, CardZoom, CardMiniScale)

    Callback<void()> OnCameraMove;

    void SetData(int amount);  // of levels
    Vector3 GetItemPosition3D(int index, bool isLast) const;
    Vector2 GetScreenPos(const Vector3& position) const;  // in units of the UI
    bool IsVisiblePoint(const Vector3& position) const;
    void SetCamerPos(int index);

    void Update() override;

private:
    float mXDis = 0, mZDis = 0, mWave = 0, mLastCameraZ = 1;
};
