/*
 * Draws a sea by publishing its waves, colours and maps as shader values and queuing the water
 * meshes near each camera. OnEnable checks the assets and chooses how the waves are sent before
 * Init relies on both. Init sets the waves first, which also fixes the water height that the later
 * depth capture needs. BeginCameraRendering then runs for each camera and, once after enabling,
 * captures the sea floor. Most values are global, so water boxes enabled together overwrite each
 * other's.
 */
#include "scenes/scenery/water_box.h"

#include "base/clock.h"
#include "base/gathered.h"
#include "engine/draw/graphics_card.h"
#include "engine/random.h"
#include "engine/render/loose_meshes.h"
#include "engine/render/renderer.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/prefab.h"
#include "framework/quality/quality_setting_interface.h"

namespace {

void SetGlobalKeyword(const std::string& keyword, bool on) {
    auto& keywords = GlobalShaderValues::Instance().keywords;
    on ? (void)keywords.insert(keyword) : (void)keywords.erase(keyword);
}

std::vector<Wave> WavesByChance(const BasicWaves& basic, int seed) {
    Random& random = Random::Instance();
    // The generator is shared, so its state is put back at the end and the wave seed doesn't
    // influence other users. Equal seeds and settings give equal waves.
    const Random::State before = random.state;
    random.Seed(static_cast<uint32_t>(seed));
    std::vector<Wave> waves;
    for (int i = 0; i < basic.numWaves; ++i) {
        // Declarators are evaluated from left to right, which keeps the three draws reproducible.
        const float a = random.Range(0.8f, 1.2f), d = random.Range(-90.0f, 90.0f), l = random.Range(0.6f, 1.4f);
        // Grows from 0.5 to just below 1.5, so higher waves also tend to be longer. With i = 3 of
        // 6 waves, f is 1: amplitude 1.5 becomes 1.2 to 1.8, and wavelength 5 becomes 3 to 7.
        const float f = 0.5f + static_cast<float>(i) / static_cast<float>(basic.numWaves);
        waves.push_back({basic.amplitude * f * a, basic.direction + d, basic.wavelength * f * l});
        random.Seed(static_cast<uint32_t>(seed + i + 1));
    }
    random.state = before;
    return waves;
}

Color FoamAt(const Image* ramp, float share) {
    share = std::clamp(share, 0.0f, 1.0f);
    if (!ramp) return {share, share, share, 1};
    // Pixel centres lie half a pixel in. With 4 columns, share 0.5 gives x = 1.5, an equal mix of
    // columns 1 and 2; share 1 is clamped to column 3, so nothing is read past the edge.
    const float x = std::clamp(share * ramp->Width() - 0.5f, 0.0f, ramp->Width() - 1.0f);
    const auto at = [&](float column) {
        const Pixel& pixel = ramp->At(static_cast<int>(column), ramp->Height() / 2);
        return Vector4(pixel.r, pixel.g, pixel.b, pixel.a) / 255.0f;
    };
    const Vector4 mixed = glm::mix(at(x), at(std::ceil(x)), glm::fract(x));
    return {mixed.x, mixed.y, mixed.z, mixed.w};
}

}  // namespace

void WaterBox::OnEnable() {
    // An active instance keeps its place; a disabled one is replaced.
    if (!_instance || !_instance->IsActiveAndEnabled()) _instance = this;
    if (!resources) resources = Assets::Instance().Load<WaterBoxResources>("Resources/WaterResources.asset");
    if (!resources || !settingsData || !surfaceData) throw std::logic_error("a water box lacks one of its assets");
    _useComputeBuffer = !computeOverride && GraphicsCard::Instance().hasComputeShaders;
    Init();
    CameraEvents::Instance().OnBeginDraw.Add(this, &WaterBox::BeginCameraRendering);
}

void WaterBox::OnDisable() {
    CameraEvents::Instance().OnBeginDraw.Remove(this);
    QualitySettingInterface::RemoveOnQualityChangedListener(this);
    if (_planarReflections) _planarReflections->BeginRenderPlanarReflections.Remove(this);
    ShowReflection(nullptr);
    if (_depthCam) {
        _depthCam->target = nullptr;
        _depthCam->Owner().Destroy();
    }
    GlobalShaderValues& global = GlobalShaderValues::Instance();
    // Clears the global map only if it is this box's own, so a baked map or that of another box
    // stays.
    if (_depthTex && global.GetTexture(ShaderPropertyId("_WaterDepthMap")) == _depthTex)
        global.Set("_WaterDepthMap", std::shared_ptr<Image>());
    _depthCam = nullptr;
    _depthTex = nullptr;
    waveBuffer = nullptr;
}

void WaterBox::LateUpdate() { WBGerstnerWavesJobs::Instance().UpdateHeights(); }

void WaterBox::OnApplicationQuit() { WBGerstnerWavesJobs::Instance().Cleanup(); }

void WaterBox::FragWaveNormals(bool toggle) {
    const auto* renderer = Owner().GetComponent<Renderer>();
    Need(renderer ? renderer->SharedMaterial() : nullptr, "material of the water").SetKeyword("GERSTNER_WAVES", toggle);
}

// --- Setting up

void WaterBox::Init() {
    SetWaves();
    GenerateColorRamp();
    if (bakedDepthTex) GlobalShaderValues::Instance().Set("_WaterDepthMap", bakedDepthTex);
    SetUpPlanarReflections();
    // BeginCameraRendering captures the depth map once this time is reached; until then a baked
    // map, if there is one, is in use.
    mDepthMapDue = Clock::Instance().game.Now() + 1;
}

void WaterBox::SetWaves() {
    SetupWaves();
    GlobalShaderValues& global = GlobalShaderValues::Instance();
    global.Set("_FoamMap", resources->defaultFoamMap);
    global.Set("_SurfaceMap", resources->defaultSurfaceMap);
    _maxWaveHeight = 0;
    for (const Wave& wave : _waves) _maxWaveHeight += wave.amplitude;
    // The result is the mean amplitude, not the largest: 1, 2 and 3 give 2. The lower limit of 1
    // avoids a division by zero if there are no waves.
    _maxWaveHeight /= std::max(static_cast<float>(_waves.size()), 1.0f);
    // The height is read only here, so the object must not move up or down while the box is
    // enabled.
    _waveHeight = Owner().Position().y;
    global.Set("_WaveHeight", _waveHeight);
    global.Set("_MaxWaveHeight", _maxWaveHeight);
    global.Set("_MaxDepth", surfaceData->_waterMaxVisibility);
    SetReflection();
    SendWaves();
    if (auto& jobs = WBGerstnerWavesJobs::Instance(); !jobs.Initialized) jobs.Init();
}

void WaterBox::SetupWaves() {
    _waves = surfaceData->_customWaves ? surfaceData->_waves
                                       : WavesByChance(surfaceData->_basicWaveSettings, surfaceData->randomSeed);
    // The wave buffer and the shader's array only have room for kMostWaves.
    if (_waves.size() <= kMostWaves) return;
    LogError("{} has more than {} waves", surfaceData->name, kMostWaves);
    _waves.resize(kMostWaves);
}

void WaterBox::SetReflection() {
    const ReflectionType type = settingsData->refType;
    if (type != ReflectionType::Cubemap && type != ReflectionType::PlanarReflection)
        throw std::out_of_range("a water box cannot mirror by a probe");
    // Sets both keywords each time, so that the one of a previous type is switched off.
    SetGlobalKeyword("_REFLECTION_CUBEMAP", type == ReflectionType::Cubemap);
    SetGlobalKeyword("_REFLECTION_PLANARREFLECTION", type == ReflectionType::PlanarReflection);
    if (type == ReflectionType::Cubemap)
        GlobalShaderValues::Instance().Set("_CubemapTexture", settingsData->cubemapRefType);
}

void WaterBox::SendWaves() {
    GlobalShaderValues& global = GlobalShaderValues::Instance();
    global.Set("_WaveCount", static_cast<float>(_waves.size()));
    SetGlobalKeyword("USE_STRUCTURED_BUFFER", _useComputeBuffer);
    if (_useComputeBuffer) {
        waveBuffer = std::make_shared<GraphicsBuffer>(kMostWaves, sizeof(Wave));
        waveBuffer->SetData(_waves);
        return GlobalShaderBuffers::Instance().Set("_WaveDataBuffer", waveBuffer);
    }
    // Without the buffer, the waves go to an array of two halves: wave 3 has its shape in
    // waveData[3] and its origin in waveData[13]. Unused places get a default wave, which
    // overwrites what an earlier, longer list left there.
    for (size_t i = 0; i < kMostWaves; ++i) {
        const Wave wave = i < _waves.size() ? _waves[i] : Wave();
        global.Set(fmt::format("waveData[{}]", i),
                   Vector4(wave.amplitude, wave.direction, wave.wavelength, wave.omnidirectional));
        global.Set(fmt::format("waveData[{}]", kMostWaves + i), Vector4(wave.origin, 0, 0));
    }
}

void WaterBox::GenerateColorRamp() {
    _rampTexture = std::make_shared<Image>(128, 4);
    _rampTexture->smaller = false;
    const FoamSettings& foam = surfaceData->_foamSettings;
    for (int x = 0; x < 128; ++x) {
        // Each column is a share of _waterMaxVisibility: at the default of 40, column 64 gives t =
        // 0.5, a depth of 20. The rows hold absorption, scattering, foam and underwater colour.
        const float t = static_cast<float>(x) / 128;
        _rampTexture->At(x, 0) = surfaceData->_absorptionRamp.At(t);
        _rampTexture->At(x, 1) = surfaceData->_scatterRamp.At(t);
        _rampTexture->At(x, 2) = foam.foamType == 2 ? Color{0, 0, 0, 1}
                                                    : FoamAt(resources->defaultFoamRamp.get(),
                                                             foam.foamType == 1 ? foam.basicFoam.At(t) : t);
        _rampTexture->At(x, 3) = surfaceData->_underWaterRamp.At(t);
    }
    GlobalShaderValues::Instance().Set("_AbsorptionScatteringRamp", _rampTexture);
}

void WaterBox::SetUpPlanarReflections() {
    _planarReflections = &Owner().FindOrAddComponent<PlanarReflectionController>();
    _planarReflections->m_settings = settingsData->planarSettings;
    _planarReflections->SetWaveReflectionEnabled(false);
    FollowTier();
    QualitySettingInterface::AddOnQualityChangedListener(this, &WaterBox::FollowTier);
}

// Applies the quality settings. Adds the listener each time, because the PlanarReflectionController removes its
// listeners when it is disabled.
void WaterBox::FollowTier() {
    if (!_planarReflections) return;
    const QualitySettingConfig* tier = QualitySettingInterface::CurrentQualityConfig();
    // Without a quality configuration, refType alone decides.
    _planarReflections->SetReflectionEnable(settingsData->refType == ReflectionType::PlanarReflection &&
                                            (!tier || tier->EffectQualityConfig->EnableReflection));
    _planarReflections->BeginRenderPlanarReflections.Add(
        this, [this] { ShowReflection(_planarReflections->ReflectionTexture()); });
    ShowReflection(nullptr);  // otherwise the last texture would stay on the water
}

void WaterBox::ShowReflection(const std::shared_ptr<Image>& picture) {
    if (resources && resources->defaultSeaMaterial)
        resources->defaultSeaMaterial->Set("_PlanarReflectionTexture", picture);
}

// --- Drawing

// Renders the sea floor (layer 10) from above.
void WaterBox::CaptureDepthMap(SceneRenderer& renderer) {
    // Cleared first, so that drawing the depth camera can't start another capture.
    mDepthMapDue.reset();
    if (!_depthCam) _depthCam = &SceneObject::Create("depthCamera", &Owner()).AddComponent<Camera>();
    Camera& camera = *_depthCam;
    // The camera looks down from 4 above the water and farPlane adds the same 4, so the view ends
    // _waterMaxVisibility below the surface: at height 0 and visibility 40, it reaches from y = 4
    // to y = -40.
    camera.Owner().SetPosition({0, _waveHeight + 4, 0});
    camera.Owner().SetEulerAngles({90, 0, 0});
    camera.isOrthographic = camera.drawsDepthOnly = true;
    camera.rendersShadows = false;
    camera.orthographicSize = 250;
    camera.nearPlane = 0.01f;
    camera.farPlane = surfaceData->_waterMaxVisibility + 4;
    camera.layerMask = 1 << 10;
    if (!_depthTex) {
        _depthTex = Image::RenderTarget(1024, 1024);
        _depthTex->name = "WaterDepthMap";
        _depthTex->smooth = false;
    }
    camera.target = _depthTex;
    renderer.Draw(camera);
    GlobalShaderValues::Instance().Set("_WaterDepthMap", _depthTex);
    // Describes the capture to the shader: the camera's height, and a size that must equal
    // orthographicSize.
    GlobalShaderValues::Instance().Set("_DorvikWater_DepthCamParams", Vector4(camera.Owner().Position().y, 250, 0, 0));
    // The camera is only needed for this one picture, so it stays off afterwards.
    camera.SetEnabled(false);
    camera.target = nullptr;
}

void WaterBox::BeginCameraRendering(Camera& camera, SceneRenderer& renderer) {
    if (mDepthMapDue && Clock::Instance().game.Now() >= *mDepthMapDue) CaptureDepthMap(renderer);
    GlobalShaderValues& global = GlobalShaderValues::Instance();
    global.Set("_CameraRoll", camera.Owner().LocalEulerAngles().z);
    global.Set("_InvViewProjection", glm::inverse(camera.ProjectionMatrix() * camera.ViewMatrix()));

    // Move in whole steps, so that the mesh's vertices don't slide over the waves.
    constexpr float kStep = 6.25f;
    // Takes the point 10 ahead of the camera and cuts it to a multiple of 6.25, towards zero: x =
    // 30 is 4.8 steps, so 4 remain and the offset is 25. The height of the point isn't used.
    const Vector3 ahead = glm::trunc((camera.Owner().Position() + camera.Owner().Forward() * 10.0f) / kStep) * kStep;
    const Matrix place =
        Placement(Owner().Position() + Vector3(ahead.x, -0.25f, ahead.z), kNoRotation, Owner().LocalScale());
    // Passes the camera along, because the place was computed for this one.
    for (const auto& mesh : resources->defaultWaterMeshes)
        LooseMeshes::Instance().Draw({mesh, place, resources->defaultSeaMaterial, Owner().layer, &camera, 0, false});
}

GATHERED(TextTypes& types) {
    types.AddRecord<WaterBoxSettingsData>("WaterBoxSettingsData");
    types.AddRecord<WaterBoxSurfaceData>("WaterBoxSurfaceData");
    types.AddRecord<WaterBoxResources>("WaterBoxResources");
    types.AddComponent<WaterBox>("WaterBox");
}
