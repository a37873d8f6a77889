// Renderer settings of one quality tier. The tiers are defined in content/assets/QualitySettings.
#pragma once

#include "engine/assets/fields.h"
#include "engine/render/render_settings.h"

// Selects one of the three shadow configs that each tier carries; see
// QualitySettingConfig::SwitchShadowScenario.
enum class ShadowQualityScenario { Lobby, Battle, ShipExhibition };

// LoadRenderPipelineQuality copies all of these into RenderQuality.
struct RenderPipelineQualityConfig {
    bool HDR = true;
    int AntiAliasingMSAA = 1;
    float RenderScale = 1;
    FIELDS(HDR, AntiAliasingMSAA, RenderScale)
};

// The main light and the additional lights have separate modes. By default the additional ones are
// disabled, so their limit per object matters only in a tier that turns them on.
struct LightingQualityConfig {
    LightMode MainLight = LightMode::PerPixel, AdditionLights = LightMode::Disabled;
    int AdditionalLightsPerObjectLimit = 4;
    FIELDS(MainLight, AdditionLights, AdditionalLightsPerObjectLimit)
};

// Has two readers: the grading values go to RenderQuality with the tier, while
// PostProcessQualityControl applies the Enable switches to an effect volume.
struct PostProcessingQualityConfig {
    GradingMode ColorGradingMode = GradingMode::LowDynamicRange;
    int ColorGradingLutSize = 32;
    bool EnableBloom = true, EnableVignette = true, EnablePostProcess = true;
    FIELDS(ColorGradingMode, ColorGradingLutSize, EnableBloom, EnableVignette, EnablePostProcess)
};

// The Load functions of QualitySettingConfig do not pass these on to RenderQuality. Code that
// needs them reads them from the tier.
struct EffectQualityConfig {
    bool EnableReflection = true, SoftParticle = false, EnableFog = true;
    FIELDS(EnableReflection, SoftParticle, EnableFog)
};

// Effect settings that all copies of a quality tier share.
struct SharedEffectQualityConfig {
    // Allocated from the start, so the arrow operator works before any text has been read. Copying
    // the struct copies this pointer and not the record.
    std::shared_ptr<EffectQualityConfig> record = std::make_shared<EffectQualityConfig>();

    // Gives write access even through a const tier, and a change made this way shows in every copy
    // that shares the record.
    EffectQualityConfig* operator->() const { return record.get(); }
    // Fills the existing record instead of allocating another, so copies made earlier see the
    // values too.
    void ReadText(const TextValue& value, const FieldReader& reader) { reader.Read(value, *record); }
};

// A tier holds one of these for each scenario. Switching between them overwrites the shadow
// settings in RenderQuality, except for the distance when SetShadowDistance is false.
struct ShadowQualityConfig {
    bool CastShadows = true;
    int ShadowResolution = 2048;
    bool SetShadowDistance = false;  // if false, the current distance is kept
    float ShadowDistance = 50;
    int ShadowCascadeCount = 1;
    float Cascade2Split = 0.25f;
    Vector2 Cascade3Split{0.1f, 0.3f};
    Vector3 Cascade4Split{0.067f, 0.2f, 0.467f};
    float ShadowDepthBias = 1, ShadowNormalBias = 1;
    bool SoftShadowsSupported = false, AdditionalLightShadowsSupported = false;
    int AdditionalLightsShadowmapResolution = 512;
    FIELDS(CastShadows, ShadowResolution, SetShadowDistance, ShadowDistance, ShadowCascadeCount, Cascade2Split,
           Cascade3Split, Cascade4Split, ShadowDepthBias, ShadowNormalBias, SoftShadowsSupported,
           AdditionalLightShadowsSupported, AdditionalLightsShadowmapResolution)
};

// One complete tier. Members that share their type's name need the leading :: in their
// declarations, because inside the struct the plain name means the member. DeepClone copies
// everything by value except the effect record: a new LODBias in the clone leaves the original
// alone, but a new EnableFog appears in both.
struct QualitySettingConfig {
    int TextureQuality = 0;  // texture size: 0 full, 1 half, 2 quarter, 3 eighth
    Anisotropy AnisotropicFiltering = Anisotropy::Disable;
    float LODBias = 1;
    int MaximumLODLevel = 0;
    bool DepthTexture = true, OpaqueTexture = false;
    ::RenderPipelineQualityConfig RenderPipelineQualityConfig;
    ::LightingQualityConfig LightingQualityConfig;
    ::PostProcessingQualityConfig PostProcessingQualityConfig;
    SharedEffectQualityConfig EffectQualityConfig;
    bool UseSRPBatcher = true, SupportsDynamicBatching = false;
    ShadowQualityConfig LobbyShadowQualityConfig, BattleShadowQualityConfig, ShipExhibitionShadowQualityConfig;
    FIELDS(TextureQuality, AnisotropicFiltering, LODBias, MaximumLODLevel, DepthTexture, OpaqueTexture,
           RenderPipelineQualityConfig, LightingQualityConfig, PostProcessingQualityConfig, EffectQualityConfig,
           UseSRPBatcher, SupportsDynamicBatching, LobbyShadowQualityConfig, BattleShadowQualityConfig,
           ShipExhibitionShadowQualityConfig)

    std::shared_ptr<QualitySettingConfig> DeepClone() const { return std::make_shared<QualitySettingConfig>(*this); }

    // LoadQualityConfig and the functions below it write to the engine's RenderQuality, which takes effect with the
    // next frame.
    void LoadQualityConfig(ShadowQualityScenario scenario) const;
    // Covers texture size, anisotropy and level of detail, which do not depend on the scenario.
    void LoadQualitySetting() const;
    // Also applies the scenario's shadows as its last step, so no separate SwitchShadowScenario
    // call is needed after it.
    void LoadRenderPipelineQuality(ShadowQualityScenario scenario) const;
    // Touches nothing but shadow settings, which makes it enough for a change of scenario within
    // the same tier.
    void SwitchShadowScenario(ShadowQualityScenario scenario) const;
};

// Wraps a tier as a data asset. The asset holds the tier by value, so a caller that wants to
// change settings without changing the asset should work on a DeepClone.
struct QualitySettingConfigAsset : DataAsset {
    ::QualitySettingConfig QualitySettingConfig;
    FIELDS(QualitySettingConfig)
};

// Holds one asset path per tier, from Low to Extreme as in QualityTypeEnum. A tier added there
// needs a path here as well.
struct QualityConfigListAsset : DataAsset {
    std::string LowQualityConfigAssetPath, MediumQualityConfigAssetPath, HighQualityConfigAssetPath,
        UltraQualityConfigAssetPath, ExtremeQualityConfigAssetPath;
    FIELDS(LowQualityConfigAssetPath, MediumQualityConfigAssetPath, HighQualityConfigAssetPath,
           UltraQualityConfigAssetPath, ExtremeQualityConfigAssetPath)
};
