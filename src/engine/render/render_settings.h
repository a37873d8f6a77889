// The look that all objects of the loaded scenes share, and how much the picture may cost.
#pragma once

#include "base/names.h"
#include "base/singleton.h"
#include "engine/render/material.h"

ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3)
ENUM(AmbientMode, Skybox = 0, Trilight = 1, Flat = 3)

struct RenderQuality {
    int samples = 4;        // a pixel, for smooth edges: 1, 2, 4 or 8
    float renderScale = 1;  // of the scene's picture to the screen
    bool castShadows = true;
    int shadowResolution = 2048;
    float shadowDistance = 150;
    bool softShadows = true;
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
};
