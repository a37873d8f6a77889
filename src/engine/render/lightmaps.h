// Precalculated light from tools/bake_light.cpp.
#pragma once

#include <array>

#include "engine/render/renderer.h"

ENUM(LightmapsMode, NonDirectional, CombinedDirectional)

struct LightmapData {
    // For materials with the keyword _LIGHTMAP_ON. RGB: square root of half the light from lamps and the ground nearby;
    // alpha: hidden share of the sky.
    std::shared_ptr<Image> color;
    std::shared_ptr<Image> direction = {}, shadowMask = {};  // unused, because sunlight is not precalculated
};

// Spherical harmonics: nine coefficients each for red, green and blue, of which the first four (1, y, z and x) are
// used.
using LightProbe = std::array<std::array<float, 9>, 3>;

// Selects the part of a lightmap that the object's mesh uses.
class Lightmapped : public Component {
public:
    int index = -1;  // index of the lightmap; -1: none
    Vector4 scaleOffset{1, 1, 0, 0};
    FIELDS(index, scaleOffset)

    static void Place(const Renderer& renderer, int index, const Vector4& scaleOffset);
    void Refresh();  // call it after changing the index or scaleOffset

    void OnEnable() override;
    void OnDisable() override;
};

class Lightmaps : public Singleton<Lightmaps> {
public:
    LightmapsMode mode = LightmapsMode::NonDirectional;

    const std::vector<LightmapData>& All() const { return mMaps; }
    void Set(std::vector<LightmapData> maps);
    // Objects without a lightmap are lit by the average of the probes.
    void SetProbes(const std::vector<LightProbe>& probes);

private:
    friend class Lightmapped;

    std::vector<LightmapData> mMaps;
    std::vector<Lightmapped*> mUsers;
};

// Gives each triangle its own cell in a square texture. Triangles must not share vertices.
void UnwrapForLightmap(Mesh& mesh);
int LightmapCellsInRow(const Mesh& mesh);
