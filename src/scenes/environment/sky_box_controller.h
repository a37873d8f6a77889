// The sky of a battle: its dome, which stays round the camera, the sun with its glare, the fog and the ambient light.
// They take the look that the SceneEnvController has in force.
#pragma once

#include "base/task.h"
#include "engine/render/lens_flare.h"
#include "engine/render/light.h"
#include "engine/scene/late_order.h"
#include "scenes/environment/env_fade.h"

class SkyBoxController : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraFollowers;

    bool FollowMainCamera = true;
    Ref<Light> MainLight;
    Ref<LensFlare> FlareBatch;  // what the lens makes of the sun; it goes below the camera
    Ref<SceneObject> Flare;     // what else is shown with it
    FIELDS(FollowMainCamera, MainLight, FlareBatch, Flare)

    void Initialize();
    void RegisterEvent();
    void UnregisterEvent();
    void OnSceneEnvInited() { ChangeEnvConfig(0); }
    void OnSceneEnvChanged() { ChangeEnvConfig(1); }
    void ChangeEnvConfig(float fadeTime);
    void OnSceneLightRotationChanged(float yAngle);  // by so many degrees
    void OnSceneLightRotationReset();                // takes back the last turn
    void UpdateCurrentMainCamera();
    void InitFlare();

    void Start() override { InitializeAfterThisFrame(); }
    void LateUpdate() override;
    void OnDestroy() override;

private:
    class SkyBoxFade;
    class LightFade;
    class SceneEnvFade;

    Task<> InitializeAfterThisFrame();
    void OnSkyBoxLoaded(SceneObject* skyBox);

    Ref<SceneObject> mMainCameraTrans;
    EnvFades mFades;
    std::optional<Quaternion> mLightRotation;  // before the last turn
};
