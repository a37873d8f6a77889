// Light that was worked out beforehand, by tools/bake_light.cpp.
#pragma once

#include <array>

#include "engine/render/renderer.h"

ENUM(LightmapsMode, NonDirectional, CombinedDirectional)

struct LightmapData {
    // For materials with the keyword _LIGHTMAP_ON. Its colour is what lamps and the ground nearby add, at half of the
    // light's strength; its alpha is the share of the sky that is hidden.
    std::shared_ptr<Image> color;
    std::shared_ptr<Image> direction = {}, shadowMask = {};  // only kept: the sun is never baked
};

// How the ambient light differs from side to side, as factors of spherical harmonics: nine each for red, green and
// blue. Only the first four are drawn, which are those of 1, y, z and x.
using LightProbe = std::array<std::array<float, 9>, 3>;

// Says where in which lightmap the texture coordinates of its object's mesh lie.
class Lightmapped : public Component {
public:
    int index = -1;  // none
    Vector4 scaleOffset{1, 1, 0, 0};
    FIELDS(index, scaleOffset)

    static void Place(const Renderer& renderer, int index, const Vector4& scaleOffset);
    void Refresh();  // after a change

    void OnEnable() override;
    void OnDisable() override;
};

class Lightmaps : public Singleton<Lightmaps> {
public:
    LightmapsMode mode = LightmapsMode::NonDirectional;

    const std::vector<LightmapData>& All() const { return mMaps; }
    void Set(std::vector<LightmapData> maps);
    // They have no places: their mean lights all that has no lightmap.
    void SetProbes(const std::vector<LightProbe>& probes);

private:
    friend class Lightmapped;

    std::vector<LightmapData> mMaps;
    std::vector<Lightmapped*> mUsers;
};

// Gives each triangle a cell of its own in a square picture, row by row. No two of them may share a corner.
void UnwrapForLightmap(Mesh& mesh);
int LightmapCellsInRow(const Mesh& mesh);
