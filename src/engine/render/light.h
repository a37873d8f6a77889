// The sun of a scene. Other types of light have no effect.
#pragma once

#include "base/names.h"
#include "engine/scene/component.h"

ENUM(LightType, Directional, Point, Spot)

class Light : public Component {
public:
    LightType type = LightType::Directional;
    Color color{1, 0.95f, 0.84f, 1};
    float intensity = 1;
    float shadowStrength = 1;  // darkness of the shadows; 0: no shadows
    FIELDS(type, color, intensity, shadowStrength)

    static Light* Main();  // the brightest active directional light, or null

    void OnEnable() override;
    void OnDisable() override;
};
