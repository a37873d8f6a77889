// What all players of clips share: mixes clips by weight into one pose, and raises the events that they pass.
#pragma once

#include "engine/motion/animation_clip.h"
#include "engine/scene/scene_object.h"

// Where a clip stands. The time of a looping one runs on beyond its length.
struct ClipCursor {
    double time = 0;
    bool isFresh = true;  // an event at this very time is still to come
};

// A weight on its way to 1 or to 0 in a cross-fade of so many seconds.
float Faded(float weight, bool fadesIn, float fadeSeconds, float step);

class ClipMixer {
public:
    void Advance(const std::shared_ptr<AnimationClip>& clip, ClipCursor& cursor, double seconds);
    void Add(const std::shared_ptr<AnimationClip>& clip, double time, float weight);

    // Writes what was added. Where the weights leave room, things are as they were before any clip moved them. The
    // events come last, and may do anything to the player.
    void Apply(SceneObject& root);
    void Restore();  // puts all back as it was before any clip moved it, and looks for the objects anew

private:
    struct Slot {  // a property of an object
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
        std::vector<size_t> slots;  // of its channels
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
