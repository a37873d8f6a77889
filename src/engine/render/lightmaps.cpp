/*
 * Hands precalculated light to the shaders. Lightmaps keeps the maps and a list of the enabled
 * Lightmapped components, which write their map and scaleOffset into the properties of their
 * object's renderer when they are enabled, and again when Set replaces the maps. Probes take
 * another way: their mean goes into the global shader values.
 */
#include "engine/render/lightmaps.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void Lightmapped::Place(const Renderer& renderer, int index, const Vector4& scaleOffset) {
    auto& place = renderer.Owner().FindOrAddComponent<Lightmapped>();
    place.index = index;
    place.scaleOffset = scaleOffset;
    place.Refresh();
}

void Lightmapped::Refresh() {
    auto* renderer = Owner().GetComponent<Renderer>();
    if (!renderer) return;
    const auto& maps = Lightmaps::Instance().All();
    // An index outside the list, such as -1, sets a null image, so that an earlier map does not
    // stay in use.
    renderer->properties.Set("_Lightmap", index >= 0 && index < std::ssize(maps) ? maps[index].color : nullptr);
    renderer->properties.Set("_Lightmap_ST", scaleOffset);
}

void Lightmapped::OnEnable() {
    Lightmaps::Instance().mUsers.push_back(this);
    Refresh();
}

void Lightmapped::OnDisable() { std::erase(Lightmaps::Instance().mUsers, this); }

void Lightmaps::Set(std::vector<LightmapData> maps) {
    mMaps = std::move(maps);
    for (const LightmapData& map : mMaps)
        // No mipmaps, because they would mix the light of neighbouring triangles.
        if (map.color) map.color->smaller = false;
    for (Lightmapped* user : mUsers) user->Refresh();
}

void Lightmaps::SetProbes(const std::vector<LightProbe>& probes) {
    for (int channel = 0; const char* name : {"_gProbeRed", "_gProbeGreen", "_gProbeBlue"}) {
        // The order in the vector is x, y, z, constant. Without probes, the constant is 1 and the
        // rest 0.
        Vector4 mean(0, 0, 0, probes.empty());
        for (const LightProbe& probe : probes) {
            const auto& factors = probe[channel];
            mean += Vector4(factors[3], factors[1], factors[2], factors[0]) / static_cast<float>(probes.size());
        }
        GlobalShaderValues::Instance().Set(name, mean);
        ++channel;
    }
}

// Rounds up: 10 triangles have the root 3.16 and get 4 cells in a row.
int LightmapCellsInRow(const Mesh& mesh) { return static_cast<int>(std::ceil(std::sqrt(mesh.indices.size() / 3))); }

void UnwrapForLightmap(Mesh& mesh) {
    // Corners of a triangle in its cell, with a margin to the neighbouring cells.
    constexpr Vector2 kCorners[] = {{0.15f, 0.15f}, {0.85f, 0.15f}, {0.15f, 0.85f}};
    const size_t cells = LightmapCellsInRow(mesh);
    // With 4 cells in a row, triangle 5 lies in column 1 of row 1, and its first corner gets 1.15
    // / 4 = 0.2875 for both coordinates.
    for (size_t i = 0; i < mesh.indices.size(); ++i)
        mesh.vertices[mesh.indices[i]].uv =
            (Vector2(i / 3 % cells, i / 3 / cells) + kCorners[i % 3]) / static_cast<float>(cells);
}

GATHERED(TextTypes& types) { types.AddComponent<Lightmapped>("Lightmapped"); }
