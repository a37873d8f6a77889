/*
 * Gives the sea its own copy of the water material, keeps its mesh under the main camera and feeds
 * reflection textures to the material. Awake() builds the mesh and copies the material, then
 * OnEnable() applies the quality tier, which decides whether the planar reflection controller
 * runs. That controller's events hand over each texture just before it is drawn.
 */
#include "scenes/environment/ocean_water_manager.h"

#include "base/gathered.h"
#include "engine/render/renderer.h"
#include "engine/scene/object_tools.h"
#include "framework/quality/quality_setting_interface.h"

// Does nothing while there is no material, so the setters can be called before Awake() or on a sea
// without one.
void OceanWaterManager::Set(const std::string& property, ShaderValue value) {
    if (mWaterMat) mWaterMat->Set(property, std::move(value));
}

// Direction, height and displacement share one shader vector, so a change of one writes all three.
void OceanWaterManager::WriteWaveShape() {
    Set("_WaveDirAndDisplacement", Vector4(WaterWaveDir, WaterWaveHeight, WaterWaveDisplacement));
}

void OceanWaterManager::UpdateAllWaterMaterialParameters() {
    WriteWaveShape();
    Set("_WaveSpeed", WaterWaveSpeed);
}

void OceanWaterManager::Awake() {
    // Must come before the search for renderers, which has to find those of the new mesh.
    CreateWaterMesh();
    const auto renderers = Owner().GetComponentsInChildren<MeshRenderer>(Inactive::Skip);
    const Material* first = renderers.empty() ? nullptr : renderers[0]->SharedMaterial();
    // Without an assigned material, the first renderer's is used, but only if it has the ocean
    // shader.
    if (!WaterMaterial && first && first->shader.find("Custom/OceanWater") != std::string::npos)
        WaterMaterial = renderers[0]->materials[0];
    if (!WaterMaterial) return;
    // The setters write to this copy, so the source material keeps its values.
    mWaterMat = std::make_shared<Material>(*WaterMaterial);
    for (MeshRenderer* renderer : renderers) renderer->materials = {mWaterMat};
    mWaterMat->SetKeyword("_WATER_WAVE_ON", EnableWave);
    if (EnableWave) UpdateAllWaterMaterialParameters();
}

void OceanWaterManager::CreateWaterMesh() {
    DeleteChildrenImmediate(Owner());
    if (!WaterMesh) return;
    mSeaPlaneTrans = &SceneObject::Instantiate(*WaterMesh->root, &Owner());
    mSeaPlaneTrans->layer = Owner().layer;
}

void OceanWaterManager::OnEnable() {
    FindMainCamera();
    // Keeps the end at least 1 above the beginning: with 200 and 150, the end becomes 201.
    EffectFadeEndCameraHeight = std::max(EffectFadeEndCameraHeight, EffectFadeBeginCameraHeight + 1);
    GlobalShaderValues::Instance().Set("_gEffectFadeCameraHeight",
                                       Vector4(EffectFadeBeginCameraHeight, EffectFadeEndCameraHeight, 0, 0));
    ApplyQuality();
    QualitySettingInterface::AddOnQualityChangedListener(this, &OceanWaterManager::ApplyQuality);
}

void OceanWaterManager::OnDisable() { QualitySettingInterface::RemoveOnQualityChangedListener(this); }

// Updates the reflection's camera too, because the reflection freezes if its camera is no longer drawn.
void OceanWaterManager::FindMainCamera() {
    if (!mMainCamera || !mMainCamera->IsActiveAndEnabled()) mMainCamera = Camera::Main();
    if (PlanarReflectionController) PlanarReflectionController->m_targetCamera = mMainCamera;
}

void OceanWaterManager::LateUpdate() {
    FindMainCamera();
    if (!FollowMainCamera || !mMainCamera || !mSeaPlaneTrans) return;
    // Drops the camera's height, so the sea stays at height 0.
    Vector3 place = mMainCamera->Owner().Position() * Vector3(1, 0, 1);
    // With waves the mesh jumps by whole periods, so that it doesn't shift against the wave
    // pattern. A camera at x = 30 is 2.39 periods away, which is cut to 2 and puts the mesh at
    // 25.13. Negative positions are cut towards 0 too.
    if (EnableWave) place = glm::trunc(place * WAVE_PERIOD_RECIPROCAL) * WAVE_PERIOD;
    mSeaPlaneTrans->SetPosition(place);
}

// --- Reflections

void OceanWaterManager::ApplyQuality() {
    const QualitySettingConfig* tier = QualitySettingInterface::CurrentQualityConfig();
    // Without a quality tier, reflections count as allowed.
    const bool isPlanar = RefelctionType == ReflectionTypeEnum::PlanarReflection &&
                          (!tier || tier->EffectQualityConfig->EnableReflection);
    if (isPlanar && WaveReflectionEnabled) {
        PlanarReflectionController = &Owner().FindOrAddComponent<::PlanarReflectionController>();
        // Gives a controller that was just found or added its target camera now. With a null
        // target it would draw for every camera.
        FindMainCamera();
    }
    // Remove the old reflections, which would otherwise stay on the water.
    for (const char* texture : {"_PlanarReflectionTexture", "_WavePlanarReflectionTexture"})
        Set(texture, std::shared_ptr<Image>());
    if (PlanarReflectionController) {
        PlanarReflectionController->SetReflectionEnable(CheckReflectionConfig());
        PlanarReflectionController->SetWaveReflectionEnabled(isPlanar && WaveReflectionEnabled);
    }
    if (isPlanar) return Listen();
    // Must follow the two setters above, because they enable or disable the controller themselves.
    if (PlanarReflectionController) PlanarReflectionController->SetEnabled(false);
    // The object may have a controller of its own that the field doesn't refer to.
    if (auto* own = Owner().GetComponent<::PlanarReflectionController>()) own->SetEnabled(false);
}

// Disabling the controller clears its events, so this must run again after each change that may
// have switched it off and on.
void OceanWaterManager::Listen() {
    if (!PlanarReflectionController) return;
    Set("_ReflectionPower", ReflectionPower);
    Set("_ReflectionFresnelPower", ReflectionFresnelPower);
    PlanarReflectionController->BeginRenderPlanarReflections.Add(
        this, [this] { Set("_PlanarReflectionTexture", PlanarReflectionController->ReflectionTexture()); });
    PlanarReflectionController->BeginRenderWavePlanarReflections.Add(
        this, [this] { Set("_WavePlanarReflectionTexture", PlanarReflectionController->WaveReflectionTexture()); });
}

void OceanWaterManager::Cleanup() {
    if (!PlanarReflectionController) return;
    PlanarReflectionController->BeginRenderPlanarReflections.Remove(this);
    PlanarReflectionController->BeginRenderWavePlanarReflections.Remove(this);
}

// The limits themselves count as invisible: a power of 0.1 or a Fresnel power of 18 gives false.
bool OceanWaterManager::CheckReflectionConfig() const {
    return ReflectionEnabled && ReflectionPower > 0.1f && ReflectionFresnelPower < 18;
}

void OceanWaterManager::OnReflectionFresnelChanged() {
    if (!PlanarReflectionController) return;
    PlanarReflectionController->SetReflectionEnable(CheckReflectionConfig());
    Set("_PlanarReflectionTexture", std::shared_ptr<Image>());  // no reflection until it is drawn again
    // Comes last, because SetReflectionEnable() can disable the controller, which drops the
    // listeners.
    Listen();
}

GATHERED(TextTypes& types) { types.AddComponent<OceanWaterManager>("OceanWaterManager"); }
