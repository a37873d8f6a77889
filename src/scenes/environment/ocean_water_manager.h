// The sea, whose mesh stays under the camera. Reflects only the sky if the quality tier doesn't allow more.
#pragma once

#include "engine/scene/late_order.h"
#include "engine/scene/prefab.h"
#include "scenes/environment/planar_reflection_controller.h"

// Cubemap keeps the planar controller disabled, whatever the quality tier allows.
ENUM(ReflectionTypeEnum, Cubemap, PlanarReflection)

class OceanWaterManager : public Component {
public:
    // LateUpdate() copies the camera's position, so it must run after the camera has moved, or the
    // sea trails by a frame.
    static constexpr int kOrder = LateOrder::kCameraFollowers;
    // The two values multiply to 1 and must change together.
    static constexpr float WAVE_PERIOD = 12.566371f, WAVE_PERIOD_RECIPROCAL = 0.07957747f;

    bool FollowMainCamera = false;
    float EffectFadeBeginCameraHeight = 100, EffectFadeEndCameraHeight = 150;  // no reflections above the end height
    // The first covers the mirrored scene, the second the layer of wakes. Wakes can be drawn while
    // the first is off.
    bool ReflectionEnabled = false, WaveReflectionEnabled = true;
    ReflectionTypeEnum RefelctionType = ReflectionTypeEnum::PlanarReflection;
    // CheckReflectionConfig() wants a Fresnel power below 18 and a power above 0.1.
    float ReflectionFresnelPower = 5, ReflectionPower = 1;
    Ref<::PlanarReflectionController> PlanarReflectionController;  // found or added on demand
    std::shared_ptr<Image> CubemapRef;
    // Awake() copies this material and falls back on the first renderer's if it is null.
    std::shared_ptr<Material> WaterMaterial;
    // Awake() deletes the owner's children even if this is null.
    std::shared_ptr<Prefab> WaterMesh;
    // Set this before Awake(), which passes it to the shader. LateUpdate() reads it again to
    // choose how the mesh follows the camera.
    bool EnableWave = false;
    Vector2 WaterWaveDir{1, 1};
    float WaterWaveHeight = 0.1f, WaterWaveDisplacement = 2, WaterWaveSpeed = 1;
    FIELDS(FollowMainCamera, EffectFadeBeginCameraHeight, EffectFadeEndCameraHeight, ReflectionEnabled,
           WaveReflectionEnabled, RefelctionType, ReflectionFresnelPower, ReflectionPower, PlanarReflectionController,
           CubemapRef, WaterMaterial, WaterMesh, EnableWave, WaterWaveDir, WaterWaveHeight, WaterWaveDisplacement,
           WaterWaveSpeed)

    void SetTintColor(const Color& color) { Set("_Color", Vector4(color.r, color.g, color.b, color.a)); }
    void SetBumpSpeed(const Vector4& speeds) { Set("_BumpSpeeds", speeds); }
    void SetBumpFresnel(float power) { Set("_BumpFresnelPow", power); }
    void SetLightDirection(const Vector4& direction) { Set("_LightDirection", direction); }
    void SetWaterEdgeIntensity(float intensity) { Set("_EdgeIntensity", intensity); }
    // The wave setters keep the fields up to date too, because WriteWaveShape() builds the whole
    // vector from them.
    void SetWaterWaveDir(const Vector2& direction) { WaterWaveDir = direction, WriteWaveShape(); }
    void SetWaterWaveHeight(float height) { WaterWaveHeight = height, WriteWaveShape(); }
    void SetWaterWaveDisplacement(float displacement) { WaterWaveDisplacement = displacement, WriteWaveShape(); }
    void SetWaterWaveSpeed(float speed) { Set("_WaveSpeed", WaterWaveSpeed = speed); }
    void UpdateAllWaterMaterialParameters();

    bool CheckReflectionConfig() const;  // whether a reflection is enabled and would be visible
    void OnReflectionFresnelChanged();
    void Cleanup();

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    void Set(const std::string& property, ShaderValue value);
    void WriteWaveShape();
    void CreateWaterMesh();
    void FindMainCamera();
    void ApplyQuality();
    void Listen();

    // Null if Awake() found no water material, and then Set() ignores all writes.
    std::shared_ptr<Material> mWaterMat;
    Ref<SceneObject> mSeaPlaneTrans;
    Ref<Camera> mMainCamera;
};
