/*
 * Mixes several clips into one pose. Advance moves a cursor and queues the events it passes, Add
 * puts weighted samples into slots, and Apply writes each slot's average to its object before
 * raising the queued events. A slot stands for one path and property and is shared by the clips
 * that animate it. Its rest value, read when the object is found, fills up missing weight and is
 * what Restore writes back.
 */
#include "engine/motion/clip_mixer.h"

#include <algorithm>

#include "engine/render/camera.h"
#include "engine/rig/virtual_camera.h"

namespace {

Vector4 AsNumbers(const Quaternion& rotation) { return {rotation.x, rotation.y, rotation.z, rotation.w}; }

float* FieldOfViewOf(const SceneObject& object) {
    // A virtual camera takes precedence if the object has both kinds.
    if (auto* camera = object.GetComponent<VirtualCamera>()) return &camera->fieldOfView;
    auto* camera = object.GetComponent<Camera>();
    return camera ? &camera->fieldOfView : nullptr;
}

Vector4 ReadProperty(const SceneObject& object, ClipProperty property) {
    switch (property) {
        case ClipProperty::Position: return {object.LocalPosition(), 0};
        case ClipProperty::Euler:
        case ClipProperty::Rotation: return AsNumbers(object.LocalRotation());
        case ClipProperty::Scale: return {object.LocalScale(), 0};
        case ClipProperty::Active: return Vector4(object.IsActiveSelf());
        case ClipProperty::FieldOfView: return Vector4(FieldOfViewOf(object) ? *FieldOfViewOf(object) : 0);
    }
    return {};
}

void WriteProperty(SceneObject& object, ClipProperty property, const Vector4& value) {
    switch (property) {
        case ClipProperty::Position: return object.SetLocalPosition(Vector3(value));
        case ClipProperty::Euler:
        // The constructor takes w first, while clip values keep it last.
        case ClipProperty::Rotation: return object.SetLocalRotation(Quaternion(value.w, value.x, value.y, value.z));
        case ClipProperty::Scale: return object.SetLocalScale(Vector3(value));
        // Active is mixed as a number, so an object is on from a weighted average of 0.5.
        case ClipProperty::Active: return object.SetActive(value.x >= 0.5f);
        case ClipProperty::FieldOfView:
            if (float* degrees = FieldOfViewOf(object)) *degrees = value.x;
    }
}

}  // namespace

float Faded(float weight, bool fadesIn, float fadeSeconds, float step) {
    // With a fade of 0.2 s, a step of 0.05 s changes the weight by 0.25. Without a fade it jumps
    // to 1 or 0.
    const float change = fadeSeconds > 0 ? step / fadeSeconds : 1;
    return std::clamp(fadesIn ? weight + change : weight - change, 0.0f, 1.0f);
}

void RaiseClipEvent(SceneObject& object, const std::string& function, const std::string& parameter) {
    const auto life = object.Life();
    // A receiver may destroy the object or change its components, so life is checked before each
    // access and the size is read anew.
    for (size_t i = 0; *life && i < object.Components().size(); ++i)
        if (auto* receiver = dynamic_cast<ClipEventReceiver*>(object.Components()[i].get()))
            RunAndLogErrors([&] { receiver->OnClipEvent(function, parameter); });
}

void ClipMixer::Slot::Add(Vector4 value, float share) {
    // A quaternion and its negative are the same rotation. Use the one nearer to the sum.
    if (property == ClipProperty::Rotation && glm::dot(sum, value) < 0) value = -value;
    sum += value * share;
    weight += share;
}

// Resolves a clip's channels to slots once and remembers the result; later changes to its channels
// are not picked up. The entry slots[i] belongs to channels[i], which Add relies on.
const ClipMixer::Binding& ClipMixer::Bind(const std::shared_ptr<AnimationClip>& clip) {
    if (const auto known = std::ranges::find(mBindings, clip, &Binding::clip); known != mBindings.end()) return *known;
    Binding& binding = mBindings.emplace_back(Binding{clip, {}});
    for (const ClipChannel& channel : clip->channels) {
        // Euler channels share the slot of Rotation, so a clip with angles can be mixed with one
        // that has quaternions.
        const auto property = channel.property == ClipProperty::Euler ? ClipProperty::Rotation : channel.property;
        const auto slot = std::ranges::find_if(
            mSlots, [&](const Slot& other) { return other.property == property && other.path == channel.path; });
        // If no slot matches, this is the index of the one added next.
        binding.slots.push_back(static_cast<size_t>(slot - mSlots.begin()));
        if (slot == mSlots.end()) mSlots.push_back({channel.path, property});
    }
    return binding;
}

void ClipMixer::Advance(const std::shared_ptr<AnimationClip>& clip, ClipCursor& cursor, double seconds) {
    if (seconds <= 0) return;
    const double length = clip->length, from = cursor.time;
    const bool loops = clip->looping && length > 0;
    const double to = loops ? from + seconds : std::min(from + seconds, length);
    // Start of the round that contains `from`. With length 1, going from 0.9 to 1.2 checks rounds
    // 0 and 1, so an event at 0.1 is found at 1.1.
    double cycle = loops ? std::floor(from / length) * length : 0;
    do {
        for (const ClipEvent& event : clip->events) {
            const double time = cycle + event.time;
            // An event exactly at `from` was already queued by the previous step, except when the
            // cursor is fresh. This lets an event at time 0 fire once at the start.
            if ((time > from || (time == from && cursor.isFresh)) && time <= to) mDue.push_back({clip, &event});
        }
    } while (loops && (cycle += length) <= to);
    cursor = {to, false};
}

void ClipMixer::Add(const std::shared_ptr<AnimationClip>& clip, double time, float weight) {
    if (weight <= 0) return;
    // Looping cursors are not wrapped by Advance, so it is done here: 2.3 in a 1 s clip samples
    // 0.3.
    const auto moment = static_cast<float>(clip->looping && clip->length > 0 ? std::fmod(time, clip->length) : time);
    const Binding& binding = Bind(clip);
    for (size_t i = 0; i < binding.slots.size(); ++i) {
        const ClipChannel& channel = clip->channels[i];
        const Vector4 value = channel.At(std::min(moment, clip->length));
        const bool isEuler = channel.property == ClipProperty::Euler;
        mSlots[binding.slots[i]].Add(isEuler ? AsNumbers(FromEuler(Vector3(value))) : value, weight);
    }
}

void ClipMixer::Apply(SceneObject& root) {
    // Uses indices, because activating an object may start a clip, which adds slots.
    for (size_t i = 0; i < mSlots.size(); ++i) {
        Slot& slot = mSlots[i];
        // A slot is handled for one more frame after its weight drops to 0, which writes the rest
        // value. After that it is left alone, so other code can move the object.
        const bool wasMoved = std::exchange(slot.wasMoved, slot.weight > 0);
        if (!slot.wasMoved && !wasMoved) continue;
        if (!slot.object) {  // searches again each frame, because parts of a model may be loaded later
            slot.object = slot.path.empty() ? &root : root.FindChild(slot.path);
            // Must happen before the first write, or the rest value would already be animated.
            if (slot.object) slot.rest = ReadProperty(*slot.object, slot.property);
        }
        // A clip value of 8 at weight 0.25 with a rest value of 4 gives 2 + 3 = 5. Weights above 1
        // in total are evened out by the division below, which also empties the slot for the next
        // frame.
        if (slot.weight < 1) slot.Add(slot.rest, 1 - slot.weight);
        const Vector4 value = std::exchange(slot.sum, Vector4(0)) / std::exchange(slot.weight, 0.0f);
        // Comes last in the loop, because this call may add slots.
        if (slot.object) WriteProperty(*slot.object, slot.property, value);
    }
    RaiseEvents(root);
}

void ClipMixer::RaiseEvents(SceneObject& root) {
    while (!mDue.empty()) {
        const DueEvent due = std::move(mDue.front());
        // Each event leaves the queue before its receivers run, so it cannot be raised twice.
        // Events queued meanwhile are raised in the same loop.
        mDue.erase(mDue.begin());
        RaiseClipEvent(root, due.event->function, due.event->parameter);
    }
}

void ClipMixer::Restore() {
    for (size_t i = 0; i < mSlots.size(); ++i) {
        mSlots[i].wasMoved = false;
        // Forgetting the object makes the next Apply search for it again and read a new rest
        // value.
        if (SceneObject* object = std::exchange(mSlots[i].object, nullptr))
            WriteProperty(*object, mSlots[i].property, mSlots[i].rest);
    }
}
