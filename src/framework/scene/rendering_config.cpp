/*
 * Copies light, sky and fog between the global render settings and a SettingProperty;
 * LightmapConfig adds the lightmaps. Loaded configurations form a stack: Awake pushes one and
 * applies it, and OnDestroy removes it and applies the new last one if needed. Storing and
 * applying are virtual, so the stack treats both kinds of configuration alike.
 */
#include "framework/scene/rendering_config.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

#include <tuple>
#include <vector>

namespace {

struct ConfigStack : Singleton<ConfigStack> {
    std::vector<RenderingConfig*> awake;  // loaded configurations; the last one is in effect
};

// Returns a tuple of references, which are const if prop is const. One list of fields therefore
// serves both directions: assigning one such tuple to another copies the values themselves, not
// the references.
auto LookOf(auto& prop) {
    return std::tie(prop.Skybox, prop.AmbientMode, prop.AmbientColor, prop.SkyColor, prop.EquatorColor,
                    prop.GroundColor, prop.UseFog, prop.FogColor, prop.FogMode, prop.FogDensity,
                    prop.LinearFogStartDistance, prop.LinearFogEndDistance);
}

// Returns the current render settings. Their order must match the fields in LookOf().
auto Look() {
    RenderSettings& now = RenderSettings::Instance();
    return std::tie(now.skybox, now.ambientMode, now.ambientLight, now.ambientSky, now.ambientEquator,
                    now.ambientGround, now.fog, now.fogColor, now.fogMode, now.fogDensity, now.fogStart, now.fogEnd);
}

}  // namespace

RenderingConfig* RenderingConfig::Instance() {
    const auto& awake = ConfigStack::Instance().awake;
    return awake.empty() ? nullptr : awake.back();
}

void RenderingConfig::Awake() {
    ConfigStack::Instance().awake.push_back(this);
    SwichLightmapConfig();
}

// If this configuration was in effect, applies that of the latest remaining scene.
void RenderingConfig::OnDestroy() {
    // This must be determined before the removal, which changes the result of Instance().
    const bool decides = Instance() == this;
    std::erase(ConfigStack::Instance().awake, this);
    // With A and then B loaded, removing A changes nothing, while removing B applies A. After the
    // last configuration is gone, its settings stay in force.
    if (decides && Instance()) Instance()->SwichLightmapConfig();
}

void RenderingConfig::StoreSettings(SettingProperty& prop) const { LookOf(prop) = Look(); }

void RenderingConfig::ApplyConfig(const SettingProperty& prop) const { Look() = LookOf(prop); }

void LightmapConfig::StoreSettings(SettingProperty& prop) const {
    RenderingConfig::StoreSettings(prop);
    // The loop below appends, so lists left from an earlier call must be emptied first.
    prop.LightmapsColor = prop.LightmapsDir = prop.ShadowMask = {};
    // Each map adds an entry to all three lists, even if an image is null, so the same index
    // refers to the same map in each.
    for (const LightmapData& map : Lightmaps::Instance().All()) {
        prop.LightmapsColor.push_back(map.color);
        prop.LightmapsDir.push_back(map.direction);
        prop.ShadowMask.push_back(map.shadowMask);
    }
    prop.RendererInfos.clear();
    // Renderers of inactive objects are not stored, nor are those without a lightmap, which have
    // index -1.
    for (MeshRenderer* renderer : Owner().GetComponentsInChildren<MeshRenderer>(Inactive::Skip))
        if (const auto* place = renderer->Owner().GetComponent<Lightmapped>(); place && place->index != -1)
            prop.RendererInfos.push_back({renderer, place->index, place->scaleOffset});
}

void LightmapConfig::ApplyConfig(const SettingProperty& prop) const {
    RenderingConfig::ApplyConfig(prop);
    std::vector<LightmapData> maps;
    // The colour list determines the number of maps. If it has three entries and the direction
    // list has one, the second and third maps get a null direction.
    for (size_t i = 0; i < prop.LightmapsColor.size(); ++i)
        maps.push_back({prop.LightmapsColor[i], i < prop.LightmapsDir.size() ? prop.LightmapsDir[i] : nullptr,
                        i < prop.ShadowMask.size() ? prop.ShadowMask[i] : nullptr});
    // This also runs with an empty list, so that the maps of the previous configuration do not
    // remain.
    Lightmaps::Instance().Set(std::move(maps));
    // The maps are set before the renderers are assigned to them by index. A renderer that no
    // longer exists is skipped.
    for (const RendererInfo& info : prop.RendererInfos)
        if (info.renderer) Lightmapped::Place(*info.renderer, info.LightmapIndex, info.LightmapOffsetScale);
}

GATHERED(TextTypes& types) {
    types.AddComponent<LightmapConfig>("LightmapConfig");
    types.AddComponent<RenderingConfig>("RenderingConfig");
}
