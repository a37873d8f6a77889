/*
 * Samples a colour gradient from keys that ReadText fills and leaves sorted by place, the order At
 * needs for its binary search.
 */
#include "engine/gradient.h"

#include <algorithm>

Color Gradient::At(float place) const {
    if (keys.empty()) return {};
    // The first key strictly after the place, so the divisor below is above 0 even if keys share a
    // place. With keys at 0 and 0.2, place 0.05 gives t = 0.25.
    const auto next = std::ranges::upper_bound(keys, place, {}, &GradientKey::place);
    if (next == keys.begin()) return keys.front().color;
    if (next == keys.end()) return keys.back().color;
    const Color &from = next[-1].color, &to = next->color;
    const float t = (place - next[-1].place) / (next->place - next[-1].place);
    return {glm::mix(from.r, to.r, t), glm::mix(from.g, to.g, t), glm::mix(from.b, to.b, t), glm::mix(from.a, to.a, t)};
}

void Gradient::ReadText(const TextValue& text, const FieldReader& reader) {
    if (text.kind != TextValue::List) reader.Fail(text, "expected a list of colours");
    keys.clear();
    // Three colours give a step of 0.5; max avoids dividing by 0 for a single one.
    const float step = 1 / std::max(1.0f, static_cast<float>(text.items.size()) - 1);
    for (const TextValue& item : text.items) {
        const auto n = reader.Numbers(item, 3, 5);
        if (n.size() == 5) keys.push_back({n[0], {n[1], n[2], n[3], n[4]}});
        else keys.push_back({step * static_cast<float>(keys.size()), {n[0], n[1], n[2], n.size() > 3 ? n[3] : 1}});
    }
    std::ranges::stable_sort(keys, {}, &GradientKey::place);
}
