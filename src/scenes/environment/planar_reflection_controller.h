// Renders the sea's reflection and the layer of wakes into textures before a camera draws.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/material.h"

ENUM(ResolutionMultiplier, Full, Half, Third, Quarter, Eighth)

struct PlanarReflectionSettings {
    Color m_ReflectionBackgroundColor{0, 0, 0, 1};
    int m_PlanarReflectionRendererIndex = 1;  // unused: there is only one renderer
    ResolutionMultiplier m_ResolutionMultiplier = ResolutionMultiplier::Eighth;
    float m_ClipPlaneOffset = 0.1f;
    uint32_t m_ReflectLayers = 0x910000;
    bool EnableReflectionBlur = false;
    int BlurIteration = 1;
    FIELDS(m_ReflectionBackgroundColor, m_PlanarReflectionRendererIndex, m_ResolutionMultiplier, m_ClipPlaneOffset,
           m_ReflectLayers, EnableReflectionBlur, BlurIteration)
};

class PlanarReflectionController : public Component {
public:
    static constexpr int WaveReflectionTextureSize = 512;
    static constexpr int kWaveLayer = 17;

    PlanarReflectionSettings m_settings;
    Ref<Camera> m_targetCamera;  // if null, reflections are drawn for every camera
    FIELDS(m_settings, m_targetCamera)

    // Raised right before the mirrored camera draws each texture.
    Event<SceneRenderer&, Camera&> BeginRenderPlanarReflections, BeginRenderWavePlanarReflections;

    bool ReflectionEnable() const { return mReflectionEnabled; }
    void SetReflectionEnable(bool isOn);
    bool WaveReflectionEnabled() const { return mWaveReflectionEnabled; }
    void SetWaveReflectionEnabled(bool isOn);

    // Null until the reflection is first drawn, and while the component is disabled.
    const std::shared_ptr<Image>& ReflectionTexture() const { return mReflectionTexture; }
    const std::shared_ptr<Image>& WaveReflectionTexture() const { return mWaveReflectionTexture; }
    void OnSwitchBlurEnabled();

    void OnEnable() override;
    void OnDisable() override;

private:
    void OnBeginDraw(Camera& camera, SceneRenderer& renderer);
    void Mirror(const Camera& camera, Camera& mirrored) const;
    void MakeTextures(const Camera& camera);
    void Blur(SceneRenderer& renderer);

    bool mReflectionEnabled = true, mWaveReflectionEnabled = true;
    std::shared_ptr<Image> mReflectionTexture, mWaveReflectionTexture, mBlurRt1, mBlurRt2;
    Material mBlurMat;
};
