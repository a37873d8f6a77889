// The look of the loaded scenes, and the rendering quality.
#pragma once

#include "base/names.h"
#include "base/singleton.h"
#include "engine/render/material.h"

ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3)
ENUM(AmbientMode, Skybox = 0, Trilight = 1, Flat = 3)

ENUM(Anisotropy, Disable, Enable, ForceEnable)  // Enable: only for textures from files
ENUM(LightMode, Disabled, PerPixel, PerVertex)
ENUM(GradingMode, LowDynamicRange, HighDynamicRange)

// Changes apply from the next frame on.
struct RenderQuality {
    int samples = 4;        // per pixel, for antialiasing: 1, 2, 4 or 8; limited by the card
    float renderScale = 1;  // resolution of the scene relative to the screen
    bool hdr = true;        // lets the bloom distinguish light brighter than white
    int textureLimit = 0;   // how often width and height of material images from files are halved
    Anisotropy anisotropy = Anisotropy::Disable;
    LightMode mainLight = LightMode::PerPixel;  // PerVertex is drawn like PerPixel

    bool castShadows = true;
    int shadowResolution = 2048;
    float shadowDistance = 150;
    int shadowCascades = 1;
    float cascade2Split = 0.25f;  // ends of the shadow cascades, as shares of the shadow distance
    Vector2 cascade3Split{0.1f, 0.3f};
    Vector3 cascade4Split{0.067f, 0.2f, 0.467f};
    float shadowDepthBias = 1, shadowNormalBias = 1;
    bool softShadows = true;

    float lodBias = 1;
    int maximumLodLevel = 0;
    // The settings from here on are stored, but have no effect.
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
    std::shared_ptr<Material> skybox;  // null: a clear sky
    Color skyColor{0.13f, 0.45f, 0.88f, 1};

    AmbientMode ambientMode = AmbientMode::Trilight;
    Color ambientLight{0.5f, 0.55f, 0.62f, 1};  // used if ambientMode is Flat
    Color ambientSky{0.58f, 0.70f, 0.88f, 1}, ambientEquator{0.60f, 0.64f, 0.66f, 1},
        ambientGround{0.36f, 0.40f, 0.40f, 1};

    bool fog = true;
    FogMode fogMode = FogMode::ExponentialSquared;
    Color fogColor{0.72f, 0.87f, 0.96f, 1};
    float fogStart = 0, fogEnd = 300, fogDensity = 0.0009f;

    RenderQuality quality;
    // Factors for width and height of the rendered image, in addition to renderScale.
    Vector2 bufferScale{1};
};
