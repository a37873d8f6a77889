// The three assets of a water box: reflection settings, water surface and drawing resources.
#pragma once

#include "engine/curve.h"
#include "engine/gradient.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "scenes/environment/planar_reflection_controller.h"
#include "scenes/scenery/gerstner_waves_jobs.h"

ENUM(GeometryType, VertexOffset, Tesselation)
ENUM(ReflectionType, Cubemap, ReflectionProbe, PlanarReflection)

struct WaterBoxSettingsData : DataAsset {
    ReflectionType refType = ReflectionType::PlanarReflection;
    PlanarReflectionSettings planarSettings;
    std::shared_ptr<Image> cubemapRefType;
    GeometryType waterGeomType = GeometryType::VertexOffset;  // unused, like isInfinite and originOffset
    bool isInfinite = false;
    Vector4 originOffset{0, 0, 500, 500};
    FIELDS(refType, planarSettings, cubemapRefType, waterGeomType, isInfinite, originOffset)
};

struct BasicWaves {
    int numWaves = 6;
    float amplitude = 1.5f, direction = 45, wavelength = 5;
    FIELDS(numWaves, amplitude, direction, wavelength)
};

struct FoamSettings {
    int foamType = 0;  // 0: default foam; 1: foam adjusted by basicFoam; 2: no foam
    Curve basicFoam{{{0.25f, 0, 4 / 3.0f, 4 / 3.0f}, {1, 1, 4 / 3.0f, 4 / 3.0f}}};
    FIELDS(foamType, basicFoam)
};

struct WaterBoxSurfaceData : DataAsset {
    float _waterMaxVisibility = 40;
    // Colours by depth, from the surface to _waterMaxVisibility.
    Gradient _absorptionRamp, _scatterRamp, _underWaterRamp;
    std::vector<Wave> _waves;
    bool _customWaves = false;  // if true, uses _waves instead of random waves
    int randomSeed = 3234;
    BasicWaves _basicWaveSettings;
    FoamSettings _foamSettings;
    bool _init = false;
    FIELDS(_waterMaxVisibility, _absorptionRamp, _scatterRamp, _underWaterRamp, _waves, _customWaves, randomSeed,
           _basicWaveSettings, _foamSettings, _init)
};

struct WaterBoxResources : DataAsset {
    // If null, uses a linear ramp and the shader's default maps.
    std::shared_ptr<Image> defaultFoamRamp, defaultFoamMap, defaultSurfaceMap;
    std::shared_ptr<Material> defaultSeaMaterial;
    std::vector<std::shared_ptr<Mesh>> defaultWaterMeshes;
    FIELDS(defaultFoamRamp, defaultFoamMap, defaultSurfaceMap, defaultSeaMaterial, defaultWaterMeshes)
};
