// What is done to the finished picture of cameras that ask for post-processing. It holds everywhere; of several, the
// one that was switched on last.
#pragma once

#include "engine/scene/component.h"

struct Bloom {  // bright things glow
    bool active = true;
    float threshold = 1;  // of the light; white is 1
    float intensity = 0.6f;
    FIELDS(active, threshold, intensity)
};

struct Vignette {  // the corners are darker
    bool active = true;
    float intensity = 0.35f;  // 1: black
    FIELDS(active, intensity)
};

class EffectVolume : public Component {
public:
    Bloom bloom;
    Vignette vignette;
    FIELDS(bloom, vignette)

    static const EffectVolume* InForce();  // or null

    void OnEnable() override;
    void OnDisable() override;
};
