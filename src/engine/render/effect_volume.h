// Effects on the finished image of all cameras with post-processing. The volume enabled last applies.
#pragma once

#include "engine/scene/component.h"

struct Bloom {  // lets bright areas glow
    bool active = true;
    float threshold = 1;  // minimum brightness that glows; white is 1
    float intensity = 0.6f;
    FIELDS(active, threshold, intensity)
};

struct Vignette {  // darkens the corners
    bool active = true;
    float intensity = 0.35f;  // at 1, the corners are black
    FIELDS(active, intensity)
};

class EffectVolume : public Component {
public:
    Bloom bloom;
    Vignette vignette;
    FIELDS(bloom, vignette)

    static const EffectVolume* InForce();  // the volume in use, or null

    void OnEnable() override;
    void OnDisable() override;
};
