// The weather and the time of day in a battle.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "config/attributes.h"

struct change_attributes_raw;
struct time_info_raw;
struct weather_info_raw;

// clang-format off
enum BattleWeatherType : int {
    BattleWeatherNormal, BattleWeatherRaining, BattleWeatherRainstorm, BattleWeatherSnowing, BattleWeatherSnowstorm,
    BattleWeatherSandstorm
};
enum BattleSceneTimeType : int {  // the values are row ids in the table time_info
    BattleSceneMorning, BattleSceneNoon, BattleSceneDusk, BattleSceneNight,
    BattleSceneMorning1, BattleSceneNoon1, BattleSceneDusk1, BattleSceneNight1,
    BattleSceneMorning2, BattleSceneNoon2, BattleSceneDusk2, BattleSceneNight2,
    BattleSceneMorning3, BattleSceneNoon3, BattleSceneDusk3, BattleSceneNight3
};
// clang-format on

struct BattleDayTimeAndWeatherEnhance {
    BattleDayTimeAndWeatherEnhance() = default;
    explicit BattleDayTimeAndWeatherEnhance(const std::vector<int32_t>& enhanceIds);

    float ValueOf(EnumShipInfoAttr attr) const;
    float PercentOf(EnumShipInfoAttr attr) const;

    std::vector<const change_attributes_raw*> changes;
};

struct BattleDayTimeEffect {
    BattleSceneTimeType DayTimeType;
    const time_info_raw* DayTimeInfo;  // may be null
    BattleDayTimeAndWeatherEnhance EnhanceInfo;
};

struct BattleWeatherEffect {
    BattleWeatherType WeatherType;
    const weather_info_raw* WeatherInfo;
    BattleDayTimeAndWeatherEnhance EnhanceInfo;
    int Duration = -1;  // unused, because a weather lasts until it is replaced
};

class BattleWeatherController {
public:
    // Null until the time of day is set.
    const BattleDayTimeEffect* CurrentDayTimeEffect() const { return mDayTime ? &*mDayTime : nullptr; }
    int CurrentDayTimeType() const { return mDayTime ? mDayTime->DayTimeType : 0; }
    void SetCurrentDayTimeType(int type);  // only the first call has an effect

    const BattleWeatherEffect* CurrentWeatherEffect() const { return mWeather; }
    int CurrentWeatherType() const { return mWeather ? mWeather->WeatherType : 0; }
    void LoadDefaultWeather(int weatherId);
    void ChangeCurrentWeather(int weatherId, int duration = 9999);  // an unknown weather is logged and ignored
    void ResetOnReplay() { LoadDefaultWeather(mDefaultWeatherId); }

    void UpdateCurrentWeatherDuration() {}  // does nothing, because a weather lasts until it is replaced
    void Dispose() { *this = {}; }

    // Returns the sum of the changes by weather and time of day. No formula uses it yet.
    float GetAttributeValueAffect(EnumShipInfoAttr attr) const;
    float GetAttributePercentAffect(EnumShipInfoAttr attr) const;

private:
    BattleWeatherEffect* LoadWeather(int weatherId);
    void SwitchToWeather(const BattleWeatherEffect& targetWeather);
    void NotifyWeatherChanged() const;

    std::optional<BattleDayTimeEffect> mDayTime;
    std::map<int, BattleWeatherEffect> mWeatherPool;
    const BattleWeatherEffect* mWeather = nullptr;
    int mDefaultWeatherId = 0;
};
