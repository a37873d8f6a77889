#include "battle/rules/battle_weather_controller.h"

#include "battle/battle.h"
#include "config/change_attributes_raw.h"
#include "config/time_info_raw.h"
#include "config/time_weather_enhance_raw.h"
#include "config/weather_info_raw.h"

int BattleWeatherController::CurrentWeatherType() const { return mWeather ? mWeather->weather_type : 0; }

// A level that names none, as those of raids, has none; nor has its replay what a skill has brought.
void BattleWeatherController::LoadDefaultWeather(int weatherId) {
    if (weatherId != 0 || weather_info_raw::GetData(0)) ChangeCurrentWeather(weatherId);
    else mWeather = nullptr;
}

void BattleWeatherController::ChangeCurrentWeather(int weatherId) {
    const weather_info_raw* weather = weather_info_raw::GetData(weatherId);
    if (!weather || weather->prefab.empty()) return LogError("Weather config not found: {}", weatherId);
    if (std::exchange(mWeather, weather) == weather) return;
    Hub().OnWeatherChanged();
    Stage().ShowWeather(*weather);
}

std::vector<const change_attributes_raw*> BattleWeatherController::Changes() const {
    std::vector<int32_t> ids;
    if (const auto* time = mDayTimeType ? time_info_raw::GetData(*mDayTimeType) : nullptr) ids = time->enhance_id;
    if (mWeather) std::ranges::copy(mWeather->enhance_id, std::back_inserter(ids));
    std::vector<const change_attributes_raw*> changes;
    for (const auto* enhance : RowsOf<time_weather_enhance_raw>(ids))
        for (const auto* change : RowsOf<change_attributes_raw>({enhance->change_attr_id})) changes.push_back(change);
    return changes;
}

float BattleWeatherController::GetAttributeValueAffect(EnumShipInfoAttr attr) const {
    return SumOf(Changes(), [=](auto* change) { return change->GetShipAttributeChange(attr); });
}

float BattleWeatherController::GetAttributePercentAffect(EnumShipInfoAttr attr) const {
    return SumOf(Changes(), [=](auto* change) { return change->GetShipAttributeChangePercent(attr); });
}
