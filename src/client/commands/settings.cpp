// Commands for the effects of settings, and for the sky of a battle. Times and weathers are ids of table rows:
//
//     expect the music at 0 and the effects at 100        percent
//     expect 1 mirror in the sea                          0 if the sea reflects nothing
//     let level 1101 be fought at time 3 in weather 2     until the next restart
//     change the weather to 3                             as a skill does
//     expect the looks of Night and Storm                 the baked light, and the visible weather
#include "battle/battle.h"
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "config/campaign_level_raw.h"
#include "engine/audio/mixer.h"
#include "engine/render/lightmaps.h"
#include "scenes/environment/planar_reflection_controller.h"

namespace {

void ExpectVolumes(const Arguments& say) {
    const long music = std::lrint(Mixer::Instance().musicVolume * 100);
    const long effects = std::lrint(Mixer::Instance().effectsVolume * 100);
    if (music != say.Whole(0) || effects != say.Whole(1))
        throw std::runtime_error(fmt::format("they are at {} and {}", music, effects));
}

void ExpectMirrors(const Arguments& say) {
    const SceneObject* sea = SceneObject::Find("Sea");
    const auto& mirror = Need(sea ? sea->GetComponent<PlanarReflectionController>() : nullptr, "sea");
    if ((mirror.ReflectionTexture() ? 1 : 0) != say.Whole(0)) throw std::runtime_error("it is not so");
}

void ExpectLooks(const Arguments& say) {
    const auto areShown = [&] {
        const auto& baked = Lightmaps::Instance().All();
        const SceneObject* weather = SceneObject::Find(say[1]);
        return !baked.empty() && baked[0].color->name == say[0] && weather && weather->IsActive();
    };
    WaitUntil(areShown, "they are not shown");
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("expect the music at PERCENT and the effects at PERCENT", ExpectVolumes);
    commands.Add("expect COUNT mirror in the sea", ExpectMirrors);
    commands.Add("expect the looks of TIME and WEATHER", ExpectLooks);
    commands.Add("let level LEVEL be fought at time TIME in weather WEATHER", [](const Arguments& say) {
        auto& level = Need(campaign_level_raw::GetData(say.Whole(0)), "such level");
        level.day_time = say.Whole(1);
        level.weather = say.Whole(2);
    });
    commands.Add("change the weather to WEATHER", [](const Arguments& say) {
        Need(BattleManager::sInstance, "battle").WeatherController().ChangeCurrentWeather(say.Whole(0));
    });
}
