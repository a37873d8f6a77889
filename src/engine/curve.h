// A smooth curve through keys. In text files: [ (0, 0, 1), (1, 1, 1) ], each key with its time, value and slope, or
// with separate slopes before and after it.
#pragma once

#include <vector>

#include "engine/assets/fields.h"

struct CurveKey {
    float time = 0, value = 0, slopeBefore = 0, slopeAfter = 0;
};

struct Curve {
    std::vector<CurveKey> keys;  // sorted by time

    float At(float time) const;  // constant before the first and after the last key; 0 without keys
    void ReadText(const TextValue& text, const FieldReader& reader);
};
