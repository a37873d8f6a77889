/*
 * Applies a scene's sky, ambient light and fog to the global RenderSettings. Configs that are
 * awake stand in a list in the order they woke, and the last one decides. When it is destroyed,
 * the one before it is applied again.
 */
#include "framework/rendering_config.h"

#include <vector>

namespace {

struct ConfigStack : Singleton<ConfigStack> {
    std::vector<RenderingConfig*> awake;  // the one that decides last
};

}  // namespace

RenderingConfig* RenderingConfig::Instance() {
    const auto& awake = ConfigStack::Instance().awake;
    return awake.empty() ? nullptr : awake.back();
}

void RenderingConfig::Awake() {
    ConfigStack::Instance().awake.push_back(this);
    ApplyConfig();
}

// Scenes may be unloaded in any order. The look of the last one stays.
void RenderingConfig::OnDestroy() {
    // Has to be asked before the erase, which changes what Instance returns. Removing a config
    // further down leaves the current look alone, and after the last one goes there is nothing to
    // apply.
    const bool decides = Instance() == this;
    std::erase(ConfigStack::Instance().awake, this);
    if (decides && Instance()) Instance()->ApplyConfig();
}

// Overwrites every setting listed here, so nothing of these values remains from the config applied
// before.
void RenderingConfig::ApplyConfig() const {
    RenderSettings& settings = RenderSettings::Instance();
    settings.skybox = Setting.Skybox;
    settings.ambientMode = Setting.AmbientMode;
    settings.ambientLight = Setting.AmbientColor;
    settings.ambientSky = Setting.SkyColor;
    settings.ambientEquator = Setting.EquatorColor;
    settings.ambientGround = Setting.GroundColor;
    settings.fog = Setting.UseFog;
    settings.fogColor = Setting.FogColor;
    settings.fogMode = Setting.FogMode;
    settings.fogDensity = Setting.FogDensity;
    settings.fogStart = Setting.LinearFogStartDistance;
    settings.fogEnd = Setting.LinearFogEndDistance;
}
