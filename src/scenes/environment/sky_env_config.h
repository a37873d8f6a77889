// The look of sky, light, fog and water in a battle, for each time of day and each weather. A weather overrides the
// values whose Override flags it sets.
#pragma once

#include <array>

#include "engine/assets/fields.h"
#include "engine/draw/image.h"

struct SkyEnvConfig {
    struct SkyBoxMaterialConfig {
        bool OverrideBrightness = false, OverrideBlendSkyBoxColor = false, OverrideSkylineOffset = false,
             OverrideEndBlendY = false, OverrideUvDirAndSpeed = false, OverrideSkyDomeRot = false,
             OverrideSkyBoxTexture = false;
        float Brightness = 0;
        Color BlendSkyBoxColor{0, 0, 0, 0};
        float SkylineOffset = 0, EndBlendY = 0;
        Vector4 UvDirAndSpeed{0};
        Quaternion SkyDomeRot = kNoRotation;
        std::shared_ptr<Image> SkyBoxTexture;  // if the weather has a texture, it replaces that of the time of day
        FIELDS(OverrideBrightness, Brightness, OverrideBlendSkyBoxColor, BlendSkyBoxColor, OverrideSkylineOffset,
               SkylineOffset, OverrideEndBlendY, EndBlendY, OverrideUvDirAndSpeed, UvDirAndSpeed, OverrideSkyDomeRot,
               SkyDomeRot, OverrideSkyBoxTexture, SkyBoxTexture)

        void CombineEnvConfig(const SkyBoxMaterialConfig& dayTime, const SkyBoxMaterialConfig& weather);
    };

    struct SceneEnvConfig {
        bool LockFogSetting = false, OverrideFogSetting = true, OverrideAmbientColor = false;
        bool FogEnabled = true;
        Color FogColor{0, 0, 0, 0};  // if alpha is 1, the light does not tint the fog
        float FogStart = 0, FogEnd = 0;
        Color AmbientColor{0, 0, 0, 0};
        Color ShipLight{0, 0, 0, 0};  // light that only affects ships
        FIELDS(LockFogSetting, OverrideFogSetting, FogEnabled, FogColor, FogStart, FogEnd, OverrideAmbientColor,
               AmbientColor, ShipLight)

        void CombineEnvConfig(const SceneEnvConfig& dayTime, const SceneEnvConfig& weather);
    };

    struct BattleWaterConfig {
        bool OverrideWaterTintColor = false, OverrideWaterBumpSpeed = false, OverrideWaterLightDirection = false,
             OverrideWaterEdgeIntensity = false, OverrideWaterBumpFresnel = false, OverrideWaterWaveDir = false,
             OverrideWaterWaveHeight = false, OverrideWaterWaveDisplacement = false, OverrideWaterWaveSpeed = false;
        Color WaterTintColor{0, 0, 0, 0};
        Vector4 WaterBumpSpeed{0}, WaterLightDirection{0};
        float WaterEdgeIntensity = 0, WaterBumpFresnel = 0;
        Vector2 WaterWaveDir{0};
        float WaterWaveHeight = 0, WaterWaveDisplacement = 0, WaterWaveSpeed = 0;
        FIELDS(OverrideWaterTintColor, WaterTintColor, OverrideWaterBumpSpeed, WaterBumpSpeed,
               OverrideWaterLightDirection, WaterLightDirection, OverrideWaterEdgeIntensity, WaterEdgeIntensity,
               OverrideWaterBumpFresnel, WaterBumpFresnel, OverrideWaterWaveDir, WaterWaveDir, OverrideWaterWaveHeight,
               WaterWaveHeight, OverrideWaterWaveDisplacement, WaterWaveDisplacement, OverrideWaterWaveSpeed,
               WaterWaveSpeed)

        void CombineEnvConfig(const BattleWaterConfig& dayTime, const BattleWaterConfig& weather);
    };

    struct SceneLightConfig {
        bool OverrideLightColor = false, OverrideLightIntensity = false, OverrideShadowStrength = false,
             OverrideLightRotation = false, OverrideEnableFlare = false;
        Color LightColor{0, 0, 0, 0};
        float LightIntensity = 0, ShadowStrength = 0;
        Quaternion LightRotation = kNoRotation;
        bool EnableFlare = false;
        FIELDS(OverrideLightColor, LightColor, OverrideLightIntensity, LightIntensity, OverrideShadowStrength,
               ShadowStrength, OverrideLightRotation, LightRotation, OverrideEnableFlare, EnableFlare)

        void CombineEnvConfig(const SceneLightConfig& dayTime, const SceneLightConfig& weather);
    };

    struct SceneEvnFakeFogConfig {  // fog around the islands
        bool OverrideEnableFakeFog = false, OverrideFakeFogColor = false, OverrideFakeFogFadeSetting = false,
             OverrideFakeFogFadeDepthOffset = false;
        bool EnableFakeFog = false;
        Color FakeFogColor{0, 0, 0, 0};
        Vector4 FakeFogFadeSetting{0};
        float FakeFogFadeDepthOffset = 0;
        FIELDS(OverrideEnableFakeFog, EnableFakeFog, OverrideFakeFogColor, FakeFogColor, OverrideFakeFogFadeSetting,
               FakeFogFadeSetting, OverrideFakeFogFadeDepthOffset, FakeFogFadeDepthOffset)

        void CombineEnvConfig(const SceneEvnFakeFogConfig& dayTime, const SceneEvnFakeFogConfig& weather);
    };

    SkyBoxMaterialConfig SkyBoxMaterial;
    SceneEnvConfig SceneEnvironment;
    BattleWaterConfig BattleWater;
    SceneLightConfig LightConfig;
    SceneEvnFakeFogConfig SceneFakeFogConfig;
    FIELDS(SkyBoxMaterial, SceneEnvironment, BattleWater, LightConfig, SceneFakeFogConfig)

    // Combines the settings for a time of day and a weather. The weather's value applies if the weather's Override flag
    // for it is set and this object's is not, otherwise the value for the time of day.
    void CombineEnvConfig(const SkyEnvConfig& dayTime, const SkyEnvConfig& weather);
};

struct SkyEnvConfigAsset : DataAsset {
    SkyEnvConfig EnvConfig;
    FIELDS(EnvConfig)
};

struct SkyBoxDayTimeConfig {
    std::shared_ptr<SkyEnvConfigAsset> DefaultConfig;
    FIELDS(DefaultConfig)
};
using SkyBoxWeatherConfig = SkyBoxDayTimeConfig;

struct SkyEnvConfigList : DataAsset {
    std::vector<SkyBoxDayTimeConfig> DayTimeConfigs;  // index: BattleSceneTimeType, modulo the size
    std::vector<SkyBoxWeatherConfig> WeatherConfigs;  // index: BattleWeatherType, modulo the size
    FIELDS(DayTimeConfigs, WeatherConfigs)
};

// Holds the current settings. The previous ones stay valid until the next change.
class SkyEnvConfigWrapper {
public:
    explicit SkyEnvConfigWrapper(SkyEnvConfigList* configList = nullptr) : mSkyEnvConfigList(configList) {}

    void UpdateCurrentEnvConfig(int dayTimeIndex, int weatherIndex);  // negative values count as 0
    const SkyEnvConfig* CurrentConfig() const { return mCurrent < 0 ? nullptr : &mConfigs[mCurrent]; }
    SkyEnvConfigList* ConfigList() const { return mSkyEnvConfigList; }

private:
    Ref<SkyEnvConfigList> mSkyEnvConfigList;
    std::array<SkyEnvConfig, 2> mConfigs;
    int mCurrent = -1;
};
