// Blends clips by weight into one pose, and raises their events.
#pragma once

#include "engine/motion/animation_clip.h"
#include "engine/scene/scene_object.h"

struct ClipCursor {
    double time = 0;      // seconds since the start; a looping clip does not reset it
    bool isFresh = true;  // true until the events at `time` have been raised
};

float Faded(float weight, bool fadesIn, float fadeSeconds, float step);

class ClipMixer {
public:
    void Advance(const std::shared_ptr<AnimationClip>& clip, ClipCursor& cursor, double seconds);
    void Add(const std::shared_ptr<AnimationClip>& clip, double time, float weight);

    // Applies the pose, then raises the events. If a property's weights add up to less than 1, its original value
    // provides the rest.
    void Apply(SceneObject& root);
    void Restore();  // gives the animated properties their original values

private:
    struct Slot {  // an animated property of an object
        std::string path;
        ClipProperty property;
        Ref<SceneObject> object{};
        Vector4 rest{0}, sum{0};
        float weight = 0;
        bool wasMoved = false;

        void Add(Vector4 value, float share);
    };
    struct Binding {
        std::shared_ptr<AnimationClip> clip;
        std::vector<size_t> slots;  // indices in mSlots, one per channel of the clip
    };
    struct DueEvent {
        std::shared_ptr<AnimationClip> clip;
        const ClipEvent* event;
    };

    const Binding& Bind(const std::shared_ptr<AnimationClip>& clip);
    void RaiseEvents(SceneObject& root);

    std::vector<Slot> mSlots;
    std::vector<Binding> mBindings;
    std::vector<DueEvent> mDue;
};

void RaiseClipEvent(SceneObject& object, const std::string& function, const std::string& parameter);
