/*
 * Merges the settings for a time of day with those for a weather, group by group, into the look
 * that is in force. SkyEnvConfigWrapper picks the two entries from its lists and writes the result
 * into one of two buffers in turn, leaving the previous result intact for a change in progress.
 */
#include "scenes/environment/sky_env_config.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

// The flag's name is pasted together from the field's name, so a field used here needs a matching
// Override flag. The unqualified flag belongs to the object being filled; it acts as a lock and is
// not changed by combining.
#define COMBINE(Value) Value = (weather.Override##Value && !Override##Value ? weather : dayTime).Value

void SkyEnvConfig::SkyBoxMaterialConfig::CombineEnvConfig(const SkyBoxMaterialConfig& dayTime,
                                                          const SkyBoxMaterialConfig& weather) {
    COMBINE(Brightness);
    COMBINE(BlendSkyBoxColor);
    COMBINE(SkylineOffset);
    COMBINE(EndBlendY);
    COMBINE(UvDirAndSpeed);
    COMBINE(SkyDomeRot);
    // The weather's own flag is not consulted here; having a texture is enough.
    SkyBoxTexture = (weather.SkyBoxTexture && !OverrideSkyBoxTexture ? weather : dayTime).SkyBoxTexture;
}

void SkyEnvConfig::SceneEnvConfig::CombineEnvConfig(const SceneEnvConfig& dayTime, const SceneEnvConfig& weather) {
    COMBINE(AmbientColor);
    // No flags apply to this light. The colour with more blue wins, and the weather wins a tie:
    // 0.2 by day against 0.5 for the weather gives the weather's colour.
    ShipLight = dayTime.ShipLight.b > weather.ShipLight.b ? dayTime.ShipLight : weather.ShipLight;
    // The four fog values come from the same source, so that start and end distances always belong
    // together.
    const SceneEnvConfig& fog = weather.OverrideFogSetting && !LockFogSetting ? weather : dayTime;
    FogEnabled = fog.FogEnabled;
    FogColor = fog.FogColor;
    FogStart = fog.FogStart;
    FogEnd = fog.FogEnd;
}

void SkyEnvConfig::BattleWaterConfig::CombineEnvConfig(const BattleWaterConfig& dayTime,
                                                       const BattleWaterConfig& weather) {
    COMBINE(WaterTintColor);
    COMBINE(WaterBumpSpeed);
    COMBINE(WaterLightDirection);
    COMBINE(WaterEdgeIntensity);
    COMBINE(WaterBumpFresnel);
    COMBINE(WaterWaveDir);
    COMBINE(WaterWaveHeight);
    COMBINE(WaterWaveDisplacement);
    COMBINE(WaterWaveSpeed);
}

void SkyEnvConfig::SceneLightConfig::CombineEnvConfig(const SceneLightConfig& dayTime,
                                                      const SceneLightConfig& weather) {
    COMBINE(LightColor);
    COMBINE(LightIntensity);
    COMBINE(ShadowStrength);
    COMBINE(LightRotation);
    COMBINE(EnableFlare);
}

void SkyEnvConfig::SceneEvnFakeFogConfig::CombineEnvConfig(const SceneEvnFakeFogConfig& dayTime,
                                                           const SceneEvnFakeFogConfig& weather) {
    COMBINE(EnableFakeFog);
    COMBINE(FakeFogColor);
    COMBINE(FakeFogFadeSetting);
    COMBINE(FakeFogFadeDepthOffset);
}

#undef COMBINE

void SkyEnvConfig::CombineEnvConfig(const SkyEnvConfig& dayTime, const SkyEnvConfig& weather) {
    SkyBoxMaterial.CombineEnvConfig(dayTime.SkyBoxMaterial, weather.SkyBoxMaterial);
    SceneEnvironment.CombineEnvConfig(dayTime.SceneEnvironment, weather.SceneEnvironment);
    BattleWater.CombineEnvConfig(dayTime.BattleWater, weather.BattleWater);
    LightConfig.CombineEnvConfig(dayTime.LightConfig, weather.LightConfig);
    SceneFakeFogConfig.CombineEnvConfig(dayTime.SceneFakeFogConfig, weather.SceneFakeFogConfig);
}

void SkyEnvConfigWrapper::UpdateCurrentEnvConfig(int dayTimeIndex, int weatherIndex) {
    if (!mSkyEnvConfigList) return;
    const auto entry = [](const std::vector<SkyBoxDayTimeConfig>& list, int index) {
        // Clamping comes first, because a negative index would turn into a huge unsigned number in
        // the modulo. With three entries, index 4 gives entry 1 and -1 gives entry 0.
        return list.empty() ? nullptr : list[std::max(0, index) % list.size()].DefaultConfig.get();
    };
    const SkyEnvConfigAsset* dayTime = entry(mSkyEnvConfigList->DayTimeConfigs, dayTimeIndex);
    const SkyEnvConfigAsset* weather = entry(mSkyEnvConfigList->WeatherConfigs, weatherIndex);
    // Returning before the switch below keeps the last valid settings current.
    if (!dayTime || !weather) return LogError("No look for time of day {} and weather {}", dayTimeIndex, weatherIndex);
    // The buffer index runs from -1 to 0, then 1, 0 and so on. A pointer from CurrentConfig
    // therefore survives one change, but the second overwrites what it points to.
    mCurrent = mCurrent == 0 ? 1 : 0;
    mConfigs[mCurrent].CombineEnvConfig(dayTime->EnvConfig, weather->EnvConfig);
}

GATHERED(TextTypes& types) {
    types.AddRecord<SkyEnvConfigAsset>("SkyEnvConfigAsset");
    types.AddRecord<SkyEnvConfigList>("SkyEnvConfigList");
}
