// Animates an object and those below it, and raises events at certain times.
//
//     AnimationClip {                                                   # Recoil.asset
//         channels = [ { path = "Turret/Barrel", property = Position, keys = [ (0, 0, 0, 0), (0.1, 0, 0, -1) ] } ]
//         events = [ { time = 0, function = "TriggerEffectOnce", parameter = "Muzzle" } ]
//     }
//     AnimationClip { model = "Assets/Example/Gunner.gltf", take = "Walk", looping = true }
#pragma once

#include "engine/assets/fields.h"

// Transforms are local. Euler allows several full turns between two keys; Rotation is a quaternion (x, y, z, w).
ENUM(ClipProperty, Position, Euler, Rotation, Scale, Active, FieldOfView)
ENUM(KeyBlend, Smooth, Linear, Step)  // Smooth: a curve through the keys, with speed 0 at the first and last key

struct ClipKey {  // written in text files as a list: the time, then the values
    float time = 0;
    Vector4 value{0};
    void ReadText(const TextValue& text, const FieldReader& reader);
};

struct ClipChannel {
    std::string path;  // path below the animated object; empty for that object itself
    ClipProperty property = ClipProperty::Position;
    KeyBlend between = KeyBlend::Smooth;
    std::vector<ClipKey> keys;  // sorted by time
    FIELDS(path, property, between, keys)

    Vector4 At(float time) const;  // constant before the first and after the last key; needs at least one key
};

struct ClipEvent {
    float time = 0;
    std::string function, parameter;
    FIELDS(time, function, parameter)
};

struct AnimationClip : DataAsset {
    float length = 0;  // seconds; 0: up to the last key or event
    bool looping = false;
    std::vector<ClipChannel> channels;
    std::vector<ClipEvent> events;
    std::shared_ptr<Asset> model;  // a skinned mesh; its animation `take` is added to this clip
    std::string take;              // name of the animation in `model`
    FIELDS(length, looping, channels, events, model, take)

    void OnLoaded() override;
};

// A component with this interface gets all clip events of its object.
class ClipEventReceiver {
public:
    virtual void OnClipEvent(const std::string& function, const std::string& parameter) = 0;

protected:
    ~ClipEventReceiver() = default;
};
