// Shakes a camera at intervals, for effects and cut-scenes that contain this component.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/tween.h"

class ShakeCamera : public Component {
public:
    Ref<SceneObject> TargetCamera;  // null for the main camera
    float StartDelay = 0;
    int LoopTimes = 0;  // number of shakes; 0 counts as 1
    Vector2 RandomDuration{0.3f, 0.5f}, RandomInterval{1, 2}, RandomStrenth{0.3f, 0.8f}, RandomVibrato{15, 30};
    FIELDS(TargetCamera, StartDelay, RandomDuration, RandomInterval, LoopTimes, RandomStrenth, RandomVibrato)

    void Start() override;
    void OnDisable() override;

private:
    void ShakeAfter(float seconds);
    void ShakeOnce();
    void OnShaken();

    Ref<SceneObject> mCamTrans;
    Ref<Tween> mNextShake;
    int mCurrentLoopTimes = 0;
};
