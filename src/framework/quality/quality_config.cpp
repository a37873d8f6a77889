/*
 * Copies the settings of a quality tier into the engine's RenderQuality. LoadQualityConfig does it
 * in full, in two steps, and the second ends with the shadows of the given scenario.
 * SwitchShadowScenario can also run alone when only the scenario changes. The effect settings and
 * the switches for bloom, vignette and post-processing are not copied here.
 */
#include "framework/quality/quality_config.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void QualitySettingConfig::LoadQualityConfig(ShadowQualityScenario scenario) const {
    LoadQualitySetting();
    LoadRenderPipelineQuality(scenario);
}

void QualitySettingConfig::LoadQualitySetting() const {
    RenderQuality& quality = RenderSettings::Instance().quality;
    quality.textureLimit = TextureQuality;
    quality.anisotropy = AnisotropicFiltering;
    quality.lodBias = LODBias;
    quality.maximumLodLevel = MaximumLODLevel;
}

void QualitySettingConfig::LoadRenderPipelineQuality(ShadowQualityScenario scenario) const {
    RenderQuality& quality = RenderSettings::Instance().quality;
    quality.depthTexture = DepthTexture;
    quality.opaqueTexture = OpaqueTexture;
    quality.hdr = RenderPipelineQualityConfig.HDR;
    quality.samples = RenderPipelineQualityConfig.AntiAliasingMSAA;
    quality.renderScale = RenderPipelineQualityConfig.RenderScale;
    quality.mainLight = LightingQualityConfig.MainLight;
    quality.additionalLights = LightingQualityConfig.AdditionLights;
    quality.additionalLightsPerObject = LightingQualityConfig.AdditionalLightsPerObjectLimit;
    // Only the grading values go to the renderer. PostProcessQualityControl reads the Enable
    // switches of the same struct and applies them to its volume.
    quality.grading = PostProcessingQualityConfig.ColorGradingMode;
    quality.gradingTableSize = PostProcessingQualityConfig.ColorGradingLutSize;
    quality.usesBatcher = UseSRPBatcher;
    quality.batchesDynamically = SupportsDynamicBatching;
    // Shadows depend on the scenario as well as the tier, so they have a function of their own,
    // which this call shares with scenario changes.
    SwitchShadowScenario(scenario);
}

void QualitySettingConfig::SwitchShadowScenario(ShadowQualityScenario scenario) const {
    // Whatever is neither Battle nor Lobby gets the exhibition's shadows, so a new scenario would
    // do so too until it has a branch here.
    const ShadowQualityConfig& shadows = scenario == ShadowQualityScenario::Battle  ? BattleShadowQualityConfig
                                         : scenario == ShadowQualityScenario::Lobby ? LobbyShadowQualityConfig
                                                                                    : ShipExhibitionShadowQualityConfig;
    RenderQuality& quality = RenderSettings::Instance().quality;
    quality.castShadows = shadows.CastShadows;
    quality.shadowResolution = shadows.ShadowResolution;
    // The distance may have been set for a camera through QualitySettingInterface. With the flag
    // off, a distance of 120 set there stays 120 even though this config holds 50.
    if (shadows.SetShadowDistance) quality.shadowDistance = shadows.ShadowDistance;
    // The splits for two, three and four cascades are all copied, whatever the count is.
    quality.shadowCascades = shadows.ShadowCascadeCount;
    quality.cascade2Split = shadows.Cascade2Split;
    quality.cascade3Split = shadows.Cascade3Split;
    quality.cascade4Split = shadows.Cascade4Split;
    quality.shadowDepthBias = shadows.ShadowDepthBias;
    quality.shadowNormalBias = shadows.ShadowNormalBias;
    quality.softShadows = shadows.SoftShadowsSupported;
    quality.additionalLightShadows = shadows.AdditionalLightShadowsSupported;
    quality.additionalLightShadowResolution = shadows.AdditionalLightsShadowmapResolution;
}

GATHERED(TextTypes& types) {
    types.AddRecord<QualityConfigListAsset>("QualityConfigListAsset");
    types.AddRecord<QualitySettingConfigAsset>("QualitySettingConfigAsset");
}
