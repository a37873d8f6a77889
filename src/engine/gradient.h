// A colour gradient from 0 to 1. In text files, colours are evenly spaced, [ (1, 1, 0), (1, 0, 0, 0) ], or each begins
// with its place: [ (0, 1, 1, 0, 1), (0.2, 1, 0, 0, 1), (1, 0, 0, 0, 0) ].
#pragma once

#include <vector>

#include "engine/assets/fields.h"

struct GradientKey {
    float place = 0;
    Color color;
};

struct Gradient {
    std::vector<GradientKey> keys;  // sorted by place

    Color At(float place) const;  // constant before the first and after the last key; white without keys
    void ReadText(const TextValue& text, const FieldReader& reader);
};
