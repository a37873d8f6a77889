/*
 * Sets the light and the weather of a battle's scene. One time of day, taken from the weather
 * controller's current effect or else from the level, selects both the lighting scenario and the
 * environment's look. Weather effects are kept in a map by weather, so switching back to one fades
 * in the kept effect instead of loading it again.
 */
#include "battle/battle.h"
#include "battle/stage/battle_scene_stage.h"
#include "config/weather_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "scenes/environment/scene_env_controller.h"
#include "scenes/environment/weather_effects.h"
#include "scenes/level_lightmap_data.h"

void BattleSceneStage::ChooseLightOfNextScene() {
    BattleLevelLightmapData::OnBattleLevelLightmapLoadedListener = Guard(this, [this] {
        BattleLevelLightmapData& light = *BattleLevelLightmapData::sInstance;
        // At least 1, because a scene without scenarios would otherwise cause a division by zero.
        // With 2 scenarios, a day time of 3 selects index 1.
        const int count = std::max(light.lightingScenariosCount, 1);
        light.defaultLightingScenarioIndex = DayTimeType() % count;
    });
}

int BattleSceneStage::DayTimeType() const {
    const BattleDayTimeEffect* known = Battle().WeatherController().CurrentDayTimeEffect();
    return known ? known->DayTimeType : mLevelDayTime;
}

void BattleSceneStage::UpdateEnvironment() const {
    if (SceneEnvController* environment = SceneEnvController::Instance())
        environment->SetDayTimeAndWeatherType(DayTimeType(), Battle().WeatherController().CurrentWeatherType());
}

void BattleSceneStage::ShowWeather(const weather_info_raw* weather) {
    UpdateEnvironment();
    // Makes the new weather current and fades out the one before it. Its effect is null if it was
    // never loaded.
    if (WeatherEffectBase* last = mWeatherEffects[std::exchange(mWeather, weather)]) last->FadeOut();
    // The null entry is added before loading starts and marks the request, so showing this weather
    // again in the meantime doesn't load it twice.
    const auto [known, isNew] = mWeatherEffects.try_emplace(weather);
    if (known->second) known->second->FadeIn();
    if (!isNew || !weather) return;
    mLoader.ObjectLoader().LoadGameObject(
        GlobalDefine::WEATHER_EFFECT_PATH + weather->prefab,
        Guard(this, [this, weather](SceneObject* object) { OnWeatherLoaded(*weather, object); }), true);
}

// The weather's effect moves with the camera, but doesn't rotate with it.
void BattleSceneStage::OnWeatherLoaded(const weather_info_raw& weather, SceneObject* object) {
    if (!object) return;
    auto* effect = object->GetComponent<WeatherEffectBase>();
    if (!effect) {
        LogError("WeatherEffectBase Not found on {} !", object->Name());
        return object->Destroy();
    }
    AddCameraEffect(*object);
    if (Rig()) object->SetParent(Rig()->Root, KeepPlace::Local);
    mWeatherEffects[&weather] = effect;
    // The weather may have changed during loading. The effect is then kept in the map but not
    // faded in.
    if (mWeather == &weather) effect->FadeIn();
}
