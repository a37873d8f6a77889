/*
 * Evaluates a curve by cubic Hermite interpolation between neighbouring keys, and reads its keys
 * from text.
 */
#include "engine/curve.h"

#include <algorithm>

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    // Finds the first key later than time, so width below is positive even if keys share a time.
    const auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    const CurveKey& last = next[-1];
    const float width = next->time - last.time;
    const float t = (time - last.time) / width, rest = 1 - t;
    // Keys (0, 0, 1) and (1, 1, 1) give 0.5 at time 0.5: the slope terms cancel.
    return rest * rest * (1 + 2 * t) * last.value + t * t * (3 - 2 * t) * next->value +
           t * rest * width * (rest * last.slopeAfter - t * next->slopeBefore);
}

void Curve::ReadText(const TextValue& text, const FieldReader& reader) {
    if (text.kind != TextValue::List) reader.Fail(text, "expected a list of keys");
    keys.clear();
    for (const TextValue& item : text.items) {
        const auto key = reader.Numbers(item, 2, 4);
        const float slope = key.size() > 2 ? key[2] : 0;
        keys.push_back({key[0], key[1], slope, key.size() > 3 ? key[3] : slope});
    }
    // At needs sorted keys for its binary search.
    std::ranges::stable_sort(keys, {}, &CurveKey::time);
}
