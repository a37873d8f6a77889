/*
 * Holds the time of day and the weather of a battle and sums the attribute changes that both
 * bring. A weather is built on first use and kept in a pool by id, and the current weather is a
 * pointer into that pool. A switch compares these pointers, so listeners and the stage are told
 * when a different entry becomes current, not when the same weather is set again.
 */
#include "battle/rules/battle_weather_controller.h"

#include "battle/battle.h"
#include "config/change_attributes_raw.h"
#include "config/time_info_raw.h"
#include "config/time_weather_enhance_raw.h"
#include "config/weather_info_raw.h"

BattleDayTimeAndWeatherEnhance::BattleDayTimeAndWeatherEnhance(const std::vector<int32_t>& enhanceIds) {
    for (const auto* enhance : RowsOf<time_weather_enhance_raw>(enhanceIds))
        for (const auto* change : RowsOf<change_attributes_raw>({enhance->change_attr_id})) changes.push_back(change);
}

float BattleDayTimeAndWeatherEnhance::ValueOf(EnumShipInfoAttr attr) const {
    return SumOf(changes, [=](auto* change) { return change->GetShipAttributeChange(attr); });
}

float BattleDayTimeAndWeatherEnhance::PercentOf(EnumShipInfoAttr attr) const {
    return SumOf(changes, [=](auto* change) { return change->GetShipAttributeChangePercent(attr); });
}

void BattleWeatherController::SetCurrentDayTimeType(int type) {
    // The first call wins even if its type has no row: the entry then has a null row and no
    // changes, and later calls still return here.
    if (mDayTime) return;
    const time_info_raw* row = time_info_raw::GetData(type);
    mDayTime = {BattleSceneTimeType(type), row,
                row ? BattleDayTimeAndWeatherEnhance(row->enhance_id) : BattleDayTimeAndWeatherEnhance()};
}

void BattleWeatherController::LoadDefaultWeather(int weatherId) {
    mDefaultWeatherId = weatherId;
    // Id 0 is loaded as a weather if the table has a row 0. Otherwise it means no weather, and the
    // pointer is cleared, with a notification if a weather was set before.
    if (weatherId != 0 || weather_info_raw::GetData(0)) ChangeCurrentWeather(weatherId);
    else if (std::exchange(mWeather, nullptr)) NotifyWeatherChanged();
}

void BattleWeatherController::ChangeCurrentWeather(int weatherId, int duration) {
    const auto pooled = mWeatherPool.find(weatherId);
    BattleWeatherEffect* weather = pooled != mWeatherPool.end() ? &pooled->second : LoadWeather(weatherId);
    if (!weather) return;
    weather->Duration = duration;
    SwitchToWeather(*weather);
}

// Doesn't wait for the weather's effects to load.
BattleWeatherEffect* BattleWeatherController::LoadWeather(int weatherId) {
    const weather_info_raw* row = weather_info_raw::GetData(weatherId);
    if (!row || row->prefab.empty()) {
        LogError("Weather config not found: {}", weatherId);
        return nullptr;
    }
    const BattleWeatherEffect weather{BattleWeatherType(row->weather_type), row,
                                      BattleDayTimeAndWeatherEnhance(row->enhance_id)};
    // Map entries keep their address when others are added, so mWeather stays valid while the pool
    // grows.
    return &mWeatherPool.emplace(weatherId, weather).first->second;
}

void BattleWeatherController::SwitchToWeather(const BattleWeatherEffect& targetWeather) {
    if (std::exchange(mWeather, &targetWeather) != &targetWeather) NotifyWeatherChanged();
}

void BattleWeatherController::NotifyWeatherChanged() const {
    Hub().OnWeatherChanged();
    Stage().ShowWeather(mWeather ? mWeather->WeatherInfo : nullptr);
}

float BattleWeatherController::GetAttributeValueAffect(EnumShipInfoAttr attr) const {
    return (mDayTime ? mDayTime->EnhanceInfo.ValueOf(attr) : 0) + (mWeather ? mWeather->EnhanceInfo.ValueOf(attr) : 0);
}

float BattleWeatherController::GetAttributePercentAffect(EnumShipInfoAttr attr) const {
    return (mDayTime ? mDayTime->EnhanceInfo.PercentOf(attr) : 0) +
           (mWeather ? mWeather->EnhanceInfo.PercentOf(attr) : 0);
}
