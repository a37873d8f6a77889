#include "framework/scene/rendering_config.h"

#include <tuple>
#include <vector>

namespace {

struct ConfigStack : Singleton<ConfigStack> {
    std::vector<RenderingConfig*> awake;  // the one that decides last
};

// What is shown now, in the order of the fields of a SettingProperty.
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
    ApplyConfig();
}

// Scenes may be unloaded in any order. The look of the last one stays.
void RenderingConfig::OnDestroy() {
    const bool decides = Instance() == this;
    std::erase(ConfigStack::Instance().awake, this);
    if (decides && Instance()) Instance()->ApplyConfig();
}

void RenderingConfig::ApplyConfig() const { Look() = Setting.Fields(); }

void RenderingConfig::StoreCurrentConfig() { Setting.Fields() = Look(); }
