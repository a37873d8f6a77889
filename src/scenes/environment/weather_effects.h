#pragma once

#include "engine/render/particle_system.h"
#include "engine/scene/mono_singleton.h"
#include "engine/tween.h"
#include "scenes/scenery/fog_plane_controller.h"

// Fades the particles of its object in and out.
class WeatherEffectBase : public Component {
public:
    void FadeIn();
    void FadeOut();  // deactivates the object after the last particle is gone

    void Awake() override;

private:
    void SetEmission(bool isOn);

    std::vector<Ref<ParticleSystem>> mParticleSystems;
    Ref<Tween> mSwitchOff;
};

class WeatherEffectCloud : public MonoSingleton<WeatherEffectCloud> {
public:
    Ref<FogPlaneController> FogPlane;
    std::vector<Ref<ParticleSystem>> Renderers;
    FIELDS(FogPlane, Renderers)
};
