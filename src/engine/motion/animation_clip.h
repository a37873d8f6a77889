// How an object and those below it move over some seconds, and what they are told meanwhile.
//
//     AnimationClip {                                                   # Recoil.asset
//         channels = [ { path = "Turret/Barrel", property = Position, keys = [ (0, 0, 0, 0), (0.1, 0, 0, -1) ] } ]
//         events = [ { time = 0, function = "TriggerEffectOnce", parameter = "Muzzle" } ]
//     }
//     AnimationClip { model = "Assets/Example/Gunner.gltf", take = "Walk", looping = true }
#pragma once

#include "engine/assets/fields.h"

// Places are local. Euler may turn many times between two keys; Rotation is a quaternion (x, y, z, w).
ENUM(ClipProperty, Position, Euler, Rotation, Scale, Active, FieldOfView)
ENUM(KeyBlend, Smooth, Linear, Step)  // Smooth starts and ends at rest, and never swings beyond a key

struct ClipKey {  // in text files the time, then the values
    float time = 0;
    Vector4 value{0};
    void ReadText(const TextValue& text, const FieldReader& reader);
};

struct ClipChannel {
    std::string path;  // below the animated object; empty for itself
    ClipProperty property = ClipProperty::Position;
    KeyBlend between = KeyBlend::Smooth;
    std::vector<ClipKey> keys;  // by time
    FIELDS(path, property, between, keys)

    Vector4 At(float time) const;  // constant outside of the keys, of which there must be one
};

struct ClipEvent {
    float time = 0;
    std::string function, parameter;
    FIELDS(time, function, parameter)
};

struct AnimationClip : DataAsset {
    float length = 0;  // left out: up to the last key or event
    bool looping = false;
    std::vector<ClipChannel> channels;
    std::vector<ClipEvent> events;
    std::shared_ptr<Asset> model;  // a skinned mesh, whose take of this name adds its channels
    std::string take;
    FIELDS(length, looping, channels, events, model, take)

    void OnLoaded() override;
};

// For components of an animated object: all of them hear each event, and pass over functions that are not theirs.
class ClipEventReceiver {
public:
    virtual void OnClipEvent(const std::string& function, const std::string& parameter) = 0;

protected:
    ~ClipEventReceiver() = default;
};
