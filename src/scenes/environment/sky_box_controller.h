// The sky of a battle: the dome around the camera, the sun, the fog and the ambient light.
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
    Ref<LensFlare> FlareBatch;  // becomes a child of the camera
    Ref<SceneObject> Flare;     // shown together with FlareBatch
    FIELDS(FollowMainCamera, MainLight, FlareBatch, Flare)

    void Initialize();
    void RegisterEvent();
    void UnregisterEvent();
    void OnSceneEnvInited() { ChangeEnvConfig(0); }
    void OnSceneEnvChanged() { ChangeEnvConfig(1); }
    void ChangeEnvConfig(float fadeTime);
    void OnSceneLightRotationChanged(float yAngle);  // yAngle in degrees
    void OnSceneLightRotationReset();                // undoes the light's last rotation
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
    std::optional<Quaternion> mLightRotation;  // rotation of the light before its last change
};
