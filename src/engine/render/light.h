// The sun of a scene. Other kinds of light can be placed and switched, but shine on nothing.
#pragma once

#include "base/names.h"
#include "engine/scene/component.h"

ENUM(LightType, Directional, Point, Spot)

class Light : public Component {
public:
    LightType type = LightType::Directional;
    Color color{1, 0.95f, 0.84f, 1};
    float intensity = 1;
    float shadowStrength = 1;  // 0: it casts none
    FIELDS(type, color, intensity, shadowStrength)

    static Light* Main();  // the brightest active directional one, or null

    void OnEnable() override;
    void OnDisable() override;
};
