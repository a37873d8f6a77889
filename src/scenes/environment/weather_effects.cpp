/*
 * Starts and stops a weather effect through its particle systems, letting particles already in the
 * air live out their time before the object is switched off.
 */
#include "scenes/environment/weather_effects.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void WeatherEffectBase::Awake() {
    for (ParticleSystem* system : Owner().GetComponentsInChildren<ParticleSystem>(Inactive::Skip))
        mParticleSystems.emplace_back(system);
}

void WeatherEffectBase::FadeIn() {
    SetEmission(true);
    Owner().SetActive(true);
}

void WeatherEffectBase::FadeOut() {
    SetEmission(false);
    // The slowest particles set the delay: lifetimes of 2 and 5 seconds give 5.
    float longestLife = 0;
    for (const ParticleSystem* system : mParticleSystems)
        if (system) longestLife = std::max(longestLife, system->startLifetime.most);
    if (longestLife <= 0) return Owner().SetActive(false);
    mSwitchOff = &DelayedCall(longestLife, Guard(this, [this] { Owner().SetActive(false); }));
}

void WeatherEffectBase::SetEmission(bool isOn) {
    // Cancels a pending switch-off, which would otherwise hide an effect that has just faded in
    // again.
    if (mSwitchOff) mSwitchOff->Kill();
    for (ParticleSystem* system : mParticleSystems)
        if (system) system->emission = isOn;
}

GATHERED(TextTypes& types) {
    types.AddComponent<WeatherEffectBase>("WeatherEffectBase");
    types.AddComponent<WeatherEffectCloud>("WeatherEffectCloud");
}
