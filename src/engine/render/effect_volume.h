// Effects for the finished image of cameras with post-processing. A volume applies everywhere; if there are several,
// the one enabled last is used.
#pragma once

#include "engine/scene/component.h"

struct Bloom {  // bright areas glow
    bool active = true;
    float threshold = 1;  // brightness; white is 1
    float intensity = 0.6f;
    FIELDS(active, threshold, intensity)
};

struct Vignette {  // darkens the corners
    bool active = true;
    float intensity = 0.35f;  // 1: black
    FIELDS(active, intensity)
};

class EffectVolume : public Component {
public:
    Bloom bloom;
    Vignette vignette;
    FIELDS(bloom, vignette)

    static const EffectVolume* InForce();  // null if there is none

    void OnEnable() override;
    void OnDisable() override;
};
