// Light, sky and fog of a scene. If several scenes are loaded, the settings of the latest one apply.
#pragma once

#include <memory>

#include "engine/render/lightmaps.h"
#include "engine/render/render_settings.h"

struct RendererInfo {
    Ref<Renderer> renderer;
    int LightmapIndex = -1;  // -1 for none
    Vector4 LightmapOffsetScale{1, 1, 0, 0};
    FIELDS(renderer, LightmapIndex, LightmapOffsetScale)
};

// Settings for light, sky and fog. The defaults give a clear day.
struct SettingProperty {
    std::shared_ptr<Material> Skybox;
    ::AmbientMode AmbientMode = ::AmbientMode::Trilight;
    Color AmbientColor{0.5f, 0.55f, 0.62f, 1};
    Color SkyColor{0.58f, 0.70f, 0.88f, 1}, EquatorColor{0.60f, 0.64f, 0.66f, 1}, GroundColor{0.36f, 0.40f, 0.40f, 1};
    bool UseFog = false;
    Color FogColor{0.72f, 0.85f, 0.93f, 1};
    ::FogMode FogMode = ::FogMode::Linear;
    float FogDensity = 0;
    float LinearFogStartDistance = 0, LinearFogEndDistance = 300;
    // Only used by LightmapConfig.
    std::vector<std::shared_ptr<Image>> LightmapsColor, LightmapsDir, ShadowMask;
    std::vector<RendererInfo> RendererInfos;
    FIELDS(Skybox, AmbientMode, AmbientColor, SkyColor, EquatorColor, GroundColor, UseFog, FogColor, FogMode,
           FogDensity, LinearFogStartDistance, LinearFogEndDistance, LightmapsColor, LightmapsDir, ShadowMask,
           RendererInfos)
};

class RenderingConfig : public Component {
public:
    SettingProperty Setting;
    FIELDS(Setting)

    static RenderingConfig* Instance();  // the configuration in effect, or null
    virtual void StoreSettings(SettingProperty& prop) const;
    virtual void ApplyConfig(const SettingProperty& prop) const;
    void SwichLightmapConfig() const { ApplyConfig(Setting); }
    void StoreCurrentConfig() { StoreSettings(Setting = {}); }  // stores the current light, sky and fog in Setting

    void Awake() override;
    void OnDestroy() override;
};

// Also contains the scene's lightmaps, and which part of them each mesh uses.
class LightmapConfig : public RenderingConfig {
public:
    void StoreSettings(SettingProperty& prop) const override;
    void ApplyConfig(const SettingProperty& prop) const override;
};
