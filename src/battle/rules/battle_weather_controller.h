// The weather and the time of day of a battle. Conditions and strategies ask for them; they change no attribute.
#pragma once

#include <optional>

#include "config/attributes.h"

struct change_attributes_raw;
struct weather_info_raw;

class BattleWeatherController {
public:
    int CurrentDayTimeType() const { return mDayTimeType.value_or(0); }
    void SetCurrentDayTimeType(int type) { mDayTimeType = mDayTimeType.value_or(type); }  // only the first counts

    int CurrentWeatherType() const;
    const weather_info_raw* CurrentWeather() const { return mWeather; }
    void LoadDefaultWeather(int weatherId);
    void ChangeCurrentWeather(int weatherId);  // an unknown one is logged, and changes nothing

    // What the tables attach to both.
    float GetAttributeValueAffect(EnumShipInfoAttr attr) const;
    float GetAttributePercentAffect(EnumShipInfoAttr attr) const;

private:
    std::vector<const change_attributes_raw*> Changes() const;

    std::optional<int> mDayTimeType;
    const weather_info_raw* mWeather = nullptr;
};
