/*
 * Prepares loaded animation clips and computes channel values between keys. OnLoaded merges in the
 * model's take, drops empty channels and sorts the keys; At relies on both the sorting and the
 * presence of a key.
 */
#include "engine/motion/animation_clip.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/motion/skinned_mesh.h"
#include "engine/scene/prefab.h"

namespace {

// Uses the harmonic mean of the slopes on both sides: 1 and 3 give 2 * 3 / 4 = 1.5. Where the
// direction turns or one side is flat the slope is 0, so the curve does not overshoot the key.
Vector4 SlopeAtKey(const std::vector<ClipKey>& keys, size_t index) {
    Vector4 slope(0);
    if (index == 0 || index + 1 == keys.size()) return slope;
    const auto rise = [&](size_t from) {
        return (keys[from + 1].value - keys[from].value) / std::max(keys[from + 1].time - keys[from].time, 1e-6f);
    };
    const Vector4 before = rise(index - 1), after = rise(index);
    for (int i = 0; i < 4; ++i)
        if (before[i] * after[i] > 0) slope[i] = 2 * before[i] * after[i] / (before[i] + after[i]);
    return slope;
}

}  // namespace

void ClipKey::ReadText(const TextValue& text, const FieldReader& reader) {
    const auto numbers = reader.Numbers(text, 2, 5);
    time = numbers[0];
    // Values not given stay 0: (0.1, 5) sets time 0.1 and value (5, 0, 0, 0).
    for (size_t i = 1; i < numbers.size(); ++i) value[static_cast<int>(i) - 1] = numbers[i];
}

Vector4 ClipChannel::At(float time) const {
    const auto next = std::ranges::upper_bound(keys, time, {}, &ClipKey::time);
    if (next == keys.begin()) return next->value;
    const ClipKey& last = next[-1];
    if (next == keys.end() || between == KeyBlend::Step || property == ClipProperty::Active) return last.value;
    const float width = next->time - last.time, t = (time - last.time) / width, rest = 1 - t;
    if (property == ClipProperty::Rotation)
        return glm::mix(last.value, glm::dot(last.value, next->value) < 0 ? -next->value : next->value, t);
    if (between == KeyBlend::Linear) return glm::mix(last.value, next->value, t);
    const auto index = static_cast<size_t>(next - keys.begin());
    // A cubic Hermite curve; the width turns slopes per second into slopes per interval. From 0 to
    // 1 with both slopes 0, t = 0.25 gives 0.0625 * 2.5 = 0.156.
    return glm::mix(last.value, next->value, t * t * (3 - 2 * t)) +
           t * rest * width * (rest * SlopeAtKey(keys, index - 1) - t * SlopeAtKey(keys, index));
}

void AnimationClip::OnLoaded() {
    if (model) {
        const auto* mesh = dynamic_cast<const SkinnedMesh*>(model.get());
        if (mesh && mesh->takes.contains(take)) std::ranges::copy(mesh->takes.at(take), std::back_inserter(channels));
        else LogError("{}: its model has no take {}", path, take);
    }
    // Must come before the loop below, which takes the last key of each channel.
    std::erase_if(channels, [](const ClipChannel& channel) { return channel.keys.empty(); });
    std::ranges::stable_sort(events, {}, &ClipEvent::time);
    float end = events.empty() ? 0 : events.back().time;
    for (ClipChannel& channel : channels) {
        std::ranges::stable_sort(channel.keys, {}, &ClipKey::time);
        end = std::max(end, channel.keys.back().time);
    }
    if (length <= 0) length = end;
}

GATHERED(TextTypes& types) { types.AddRecord<AnimationClip>("AnimationClip"); }
