// What falls from the sky or blows over the sea.
#pragma once

#include "engine/render/particle_system.h"
#include "engine/scene/mono_singleton.h"
#include "engine/tween.h"
#include "scenes/scenery/fog_plane_controller.h"

// Starts and stops the particles of its object gently.
class WeatherEffectBase : public Component {
public:
    void FadeIn();
    void FadeOut();  // the object goes off when the last of them has fallen

    void Awake() override;

private:
    void SetEmission(bool isOn);

    std::vector<Ref<ParticleSystem>> mParticleSystems;
    Ref<Tween> mSwitchOff;
};

// The pieces of a layer of clouds, for who looks for them.
class WeatherEffectCloud : public MonoSingleton<WeatherEffectCloud> {
public:
    Ref<FogPlaneController> FogPlane;
    std::vector<Ref<ParticleSystem>> Renderers;
    FIELDS(FogPlane, Renderers)
};
