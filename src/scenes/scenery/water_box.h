// A sea of Gerstner waves for close views, drawn around every camera. It lies 0.25 below its object, which must be
// at x = z = 0.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/graphics_buffer.h"
#include "scenes/scenery/water_box_data.h"

class WaterBox : public Component {
public:
    static constexpr size_t kMostWaves = 10;  // more waves are dropped

    bool computeOverride = false;  // if true, doesn't use a compute buffer for the waves
    std::shared_ptr<Image> bakedDepthTex;
    std::shared_ptr<WaterBoxSettingsData> settingsData;
    std::shared_ptr<WaterBoxSurfaceData> surfaceData;
    std::shared_ptr<WaterBoxResources> resources;  // if null, the built-in ones
    FIELDS(computeOverride, bakedDepthTex, settingsData, surfaceData, resources)

    std::vector<Wave> _waves;

    static WaterBox* Instance() { return _instance; }  // the first enabled instance, or null
    void FragWaveNormals(bool toggle);  // if true, computes the waves' slope for each pixel instead of each vertex

    void OnEnable() override;
    void OnDisable() override;
    void LateUpdate() override;
    void OnApplicationQuit() override;

private:
    void Init();
    void SetWaves();
    void SetupWaves();
    void SetReflection();
    void SendWaves();
    void GenerateColorRamp();
    void SetUpPlanarReflections();
    void FollowTier();
    void ShowReflection(const std::shared_ptr<Image>& picture);
    void CaptureDepthMap(SceneRenderer& renderer);
    void BeginCameraRendering(Camera& camera, SceneRenderer& renderer);

    static inline Ref<WaterBox> _instance;
    Ref<PlanarReflectionController> _planarReflections;
    bool _useComputeBuffer = false;
    std::shared_ptr<Image> _depthTex, _rampTexture;
    Ref<Camera> _depthCam;
    std::shared_ptr<GraphicsBuffer> waveBuffer;
    float _maxWaveHeight = 0, _waveHeight = 0;
    std::optional<double> mDepthMapDue;  // game time at which the depth map is due
};
