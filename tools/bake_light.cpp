// Bakes the lightmaps of the battles' islands, one for each time of day. From the project's root:
//
//     tools/build run bake_light && build/run/bake_light
//
// Islands are placed at many positions and angles, and weather dims the sun. So each island is baked alone on the sea,
// and only with light that does not depend on this: the part of the sky that it hides, its lamps, and the light that it
// reflects.
#include <embree3/rtcore.h>

#include <filesystem>

#include "engine/asset_types.h"
#include "engine/render/light.h"
#include "engine/render/lightmaps.h"
#include "engine/scene/prefab.h"
#include "scenes/environment/sky_env_config.h"

namespace {

constexpr int kSize = 640, kRays = 96;
constexpr float kReach = 40;  // objects farther away hide no sky
const std::string kFolder = "content/assets/", kPrefix = "Assets/InnerResources/";

Vector3 Linear(const Color& color) { return glm::pow(Vector3(color.r, color.g, color.b), Vector3(2.2f)); }

struct Surroundings {      // light around a point
    float hidden = 0;      // hidden share of the sky
    Vector3 fromSky{0};    // reflected part of an ambient light of 1
    Vector3 fromAbove{0};  // reflected part of a sun of 1 in the zenith
    Vector3 fromLamps{0};
};

class Island {
public:
    Island(RTCDevice device, const SceneObject& root)
        : mesh(*root.GetComponent<MeshRenderer>()->mesh),
          mLamps(root.GetComponentsInChildren<Light>(Inactive::Include)),
          mScene(rtcNewScene(device)) {
        RTCGeometry shape = rtcNewGeometry(device, RTC_GEOMETRY_TYPE_TRIANGLE);
        rtcSetSharedGeometryBuffer(shape, RTC_BUFFER_TYPE_VERTEX, 0, RTC_FORMAT_FLOAT3, mesh.vertices.data(), 0,
                                   sizeof(MeshVertex), mesh.vertices.size());
        rtcSetSharedGeometryBuffer(shape, RTC_BUFFER_TYPE_INDEX, 0, RTC_FORMAT_UINT3, mesh.indices.data(), 0,
                                   3 * sizeof(uint32_t), mesh.indices.size() / 3);
        rtcCommitGeometry(shape);
        rtcAttachGeometry(mScene, shape);
        rtcReleaseGeometry(shape);
        rtcCommitScene(mScene);
    }
    ~Island() { rtcReleaseScene(mScene); }

    Surroundings LookAround(Vector3 point, const Vector3& normal) const {
        point += normal * 0.05f;
        Surroundings seen;
        const Quaternion turn = glm::rotation(kUp, normal);
        for (int i = 0; i < kRays; ++i) {  // on a spiral, denser where the rays count more
            const float share = (i + 0.5f) / kRays, angle = i * 2.3999632f, aside = std::sqrt(share);
            const Vector3 way = turn * Vector3(aside * std::cos(angle), std::sqrt(1 - share), aside * std::sin(angle));
            if (const MeshVertex* hit = Cast(point, way, kReach)) {
                const Vector3 paint = Linear({hit->color.r / 255.0f, hit->color.g / 255.0f, hit->color.b / 255.0f});
                seen.hidden += 1.0f / kRays;
                seen.fromSky += paint * 0.6f / float{kRays};
                seen.fromAbove += paint * std::max(hit->normal.y, 0.0f) * 0.5f / float{kRays};
            } else if (way.y < 0) {
                seen.hidden += 0.5f / kRays;  // the sea reflects the other half
            }
        }
        for (const Light* lamp : mLamps) {
            const Vector3 way = lamp->Owner().Position() - point;
            const float distance = glm::length(way), facing = glm::dot(normal, way / distance);
            if (facing > 0 && !Cast(point, way / distance, distance))
                seen.fromLamps += Linear(lamp->color) * lamp->intensity * facing / (distance * distance + 4);
        }
        return seen;
    }

    const Mesh& mesh;

private:
    // Returns a corner of the first triangle on the ray, or null.
    const MeshVertex* Cast(const Vector3& from, const Vector3& way, float reach) const {
        RTCIntersectContext context;
        rtcInitIntersectContext(&context);
        RTCRayHit cast{{from.x, from.y, from.z, 0, way.x, way.y, way.z, 0, reach, ~0u, 0, 0}, {}};
        cast.hit.geomID = RTC_INVALID_GEOMETRY_ID;
        rtcIntersect1(mScene, &context, &cast);
        return cast.hit.geomID == RTC_INVALID_GEOMETRY_ID ? nullptr : &mesh.vertices[mesh.indices[cast.hit.primID * 3]];
    }

    std::vector<Light*> mLamps;
    RTCScene mScene;
};

// Texels outside of their triangle get the light of its edge.
Surroundings AtTexel(const Island& island, const Vector2& uv) {
    const int cells = LightmapCellsInRow(island.mesh);
    const glm::ivec2 cell(uv * static_cast<float>(cells));
    const size_t first = 3 * static_cast<size_t>(cell.y * cells + cell.x);
    if (first >= island.mesh.indices.size()) return {};
    const auto corner = [&](size_t i) { return island.mesh.vertices[island.mesh.indices[first + i]]; };
    const MeshVertex a = corner(0), b = corner(1), c = corner(2);
    Vector2 along = glm::max((uv - a.uv) / Vector2(b.uv.x - a.uv.x, c.uv.y - a.uv.y), 0.01f);
    along /= std::max((along.x + along.y) * 1.01f, 1.0f);
    const glm::mat3 places(a.position, b.position, c.position), normals(a.normal, b.normal, c.normal);
    const Vector3 shares(1 - along.x - along.y, along);
    return island.LookAround(places * shares, glm::normalize(normals * shares));
}

void Survey(const Island& island, const Vector4& scaleOffset, std::vector<Surroundings>& texels) {
    const glm::ivec4 tile(glm::round(scaleOffset * float{kSize}));
    for (int y = 0; y < tile.y; ++y)
        for (int x = 0; x < tile.x; ++x)
            texels.at((tile.w + y) * kSize + tile.z + x) = AtTexel(island, (Vector2(x, y) + 0.5f) / Vector2(tile));
}

Image Paint(const std::vector<Surroundings>& texels, const SkyEnvConfig& hour) {
    const Color& ambient = hour.SceneEnvironment.AmbientColor;
    const auto& light = hour.LightConfig;
    const Vector3 sun = Linear(light.LightColor) * light.LightIntensity * -(light.LightRotation * kForward).y;
    const float lamps = 1 - glm::smoothstep(0.36f, 0.62f, ambient.g);  // lamps are switched on as it gets dark
    Image map(kSize, kSize);
    for (int i = 0; i < kSize * kSize; ++i) {
        const Surroundings& seen = texels[i];
        const Vector3 added = seen.fromSky * Linear(ambient) + seen.fromAbove * sun + seen.fromLamps * lamps;
        // With 52 levels per channel it compresses well.
        const Vector4 stored = glm::round(Vector4(glm::sqrt(added / 2.0f), seen.hidden) * 51.0f) / 51.0f;
        map.At(i % kSize, i / kSize) = Color{stored.x, stored.y, stored.z, stored.w};
    }
    return map;
}

}  // namespace

int main() {
    AddAssetTypes();
    Assets& assets = Assets::Instance();
    assets.Open(std::make_shared<FolderSource>(kFolder, kPrefix));

    std::vector<Surroundings> texels(kSize * kSize);
    RTCDevice device = rtcNewDevice("threads=1");
    for (const auto& file : std::filesystem::directory_iterator(kFolder + "Prefab/Battle/Scenery")) {
        const auto prefab = assets.Load<Prefab>(kPrefix + file.path().string().substr(kFolder.size()));
        const SceneObject& root = *Need(prefab.get(), "island").root;
        if (const auto* place = root.GetComponent<Lightmapped>())
            Survey(Island(device, root), place->scaleOffset, texels);
    }
    rtcReleaseDevice(device);

    const auto looks =
        assets.Load<SkyEnvConfigList>(kPrefix + "Prefab/Environment/Weather/SkyBoxConfig/SkyBoxConfigList.asset");
    for (const auto& [hour] : Need(looks.get(), "list of looks").DayTimeConfigs)
        Paint(texels, hour->EnvConfig).SavePng(kFolder + "Textures/Lightmaps/" + hour->name + ".png");
}
