// The look of a scene: light, sky and fog. When several scenes are loaded, the one that came last decides.
#pragma once

#include <memory>

#include "engine/render/lightmaps.h"
#include "engine/render/render_settings.h"

struct RendererInfo {
    Ref<Renderer> renderer;
    int LightmapIndex = -1;  // none
    Vector4 LightmapOffsetScale{1, 1, 0, 0};
    FIELDS(renderer, LightmapIndex, LightmapOffsetScale)
};

// What a scene leaves out looks like a clear day.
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
    // For a LightmapConfig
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

    static RenderingConfig* Instance();  // whose look is shown, or null
    virtual void StoreSettings(SettingProperty& prop) const;
    virtual void ApplyConfig(const SettingProperty& prop) const;
    void SwichLightmapConfig() const { ApplyConfig(Setting); }
    void StoreCurrentConfig() { StoreSettings(Setting = {}); }  // takes over the look of now, for who tries one out

    void Awake() override;
    void OnDestroy() override;
};

// With the lightmaps, and where in them the meshes below it lie.
class LightmapConfig : public RenderingConfig {
public:
    void StoreSettings(SettingProperty& prop) const override;
    void ApplyConfig(const SettingProperty& prop) const override;
};
