// The look that all objects of the loaded scenes share, and how much the picture may cost.
#pragma once

#include "base/names.h"
#include "base/singleton.h"
#include "engine/render/material.h"

ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3)
ENUM(AmbientMode, Skybox = 0, Trilight = 1, Flat = 3)

ENUM(Anisotropy, Disable, Enable, ForceEnable)  // for no texture, for those from files, for all
ENUM(LightMode, Disabled, PerPixel, PerVertex)
ENUM(GradingMode, LowDynamicRange, HighDynamicRange)

// The next picture takes up all changes together.
struct RenderQuality {
    int samples = 4;        // a pixel, for smooth edges: 1, 2, 4 or 8; no more than the card has
    float renderScale = 1;  // of the scene's picture to the screen
    bool hdr = true;        // the bloom knows how much brighter than white something is
    int textureLimit = 0;   // so many times pictures from files are halved in materials
    Anisotropy anisotropy = Anisotropy::Disable;
    LightMode mainLight = LightMode::PerPixel;  // is per pixel, unless it is off

    bool castShadows = true;
    int shadowResolution = 2048;
    float shadowDistance = 150;
    int shadowCascades = 1;
    float cascade2Split = 0.25f;  // shares of the distance
    Vector2 cascade3Split{0.1f, 0.3f};
    Vector3 cascade4Split{0.067f, 0.2f, 0.467f};
    float shadowDepthBias = 1, shadowNormalBias = 1;
    bool softShadows = true;

    // Kept for whoever asks. The renderer has one light, always batches, and copies the depth when a shader reads it.
    float lodBias = 1;
    int maximumLodLevel = 0;
    bool depthTexture = true, opaqueTexture = false;
    LightMode additionalLights = LightMode::Disabled;
    int additionalLightsPerObject = 4;
    bool additionalLightShadows = false;
    int additionalLightShadowResolution = 512;
    GradingMode grading = GradingMode::LowDynamicRange;
    int gradingTableSize = 32;
    bool usesBatcher = true, batchesDynamically = false;
};

class RenderSettings : public Singleton<RenderSettings> {
public:
    std::shared_ptr<Material> skybox;  // none: a clear sky
    Color skyColor{0.13f, 0.45f, 0.88f, 1};

    AmbientMode ambientMode = AmbientMode::Trilight;
    Color ambientLight{0.5f, 0.55f, 0.62f, 1};  // in mode Flat
    Color ambientSky{0.58f, 0.70f, 0.88f, 1}, ambientEquator{0.60f, 0.64f, 0.66f, 1},
        ambientGround{0.36f, 0.40f, 0.40f, 1};

    bool fog = true;
    FogMode fogMode = FogMode::ExponentialSquared;
    Color fogColor{0.72f, 0.87f, 0.96f, 1};  // also the horizon's
    float fogStart = 0, fogEnd = 300, fogDensity = 0.0009f;

    RenderQuality quality;
    Vector2 bufferScale{1};  // of width and height, on top of the render scale: for who watches the frame times
};
