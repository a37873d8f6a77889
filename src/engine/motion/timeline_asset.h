// A sequence: tracks with clips and markers at certain times.
//
//     TimelineAsset {
//         tracks = [
//             { name = "Ship", kind = Animation, target = "Ship", clips = [ { animation = "…/SailIn.asset" } ] }
//             { name = "Smoke", kind = Activation, target = "Ship/Smoke", clips = [ { start = 1, length = 2 } ] }
//             { name = "Cameras", kind = Camera, clips = [
//                 { length = 2, camera = "Far" }
//                 { start = 2, length = 2, blendIn = 0.5, camera = "Near" }
//             ] }
//             { name = "Horn", kind = Sound, clips = [ { start = 0.5, sound = "…/Horn.ogg" } ] }
//             { name = "Steps", markers = [ { kind = SignalEmitterWithInt, markerTime = 3, parameter = 7 } ] }
//         ]
//     }
//
// Targets and cameras are paths below the playing object.
#pragma once

#include "engine/audio/audio_clip.h"
#include "engine/motion/animation_clip.h"
#include "engine/motion/signal.h"

// Effect of the track on its target: Animation moves it; Activation keeps it active only during clips; Camera
// controls the target's CameraBrain (default: the main camera's); Sound plays at the target's place (default: not
// spatial). All tracks may have markers.
ENUM(TrackKind, Signal, Animation, Activation, Camera, Sound)

struct TimelineClip {
    float start = 0, length = 0;  // length 0: as long as the animation or sound
    float blendIn = 0;            // seconds of the blend from the previous clip or state; 0 is a cut
    float blendOut = 0;           // seconds of the blend back to the live camera, if no camera clip follows
    std::shared_ptr<AnimationClip> animation;
    std::string camera;
    std::shared_ptr<AudioClip> sound;
    float volume = 1;
    FIELDS(start, length, blendIn, blendOut, animation, camera, sound, volume)

    float End() const { return start + length; }
};

struct TimelineMarker {
    std::shared_ptr<SignalEmitter> signal;
    void ReadText(const TextValue& text, const FieldReader& reader);
};

struct TimelineTrack {
    std::string name;
    TrackKind kind = TrackKind::Signal;
    std::string target;
    std::vector<TimelineClip> clips;      // sorted by start
    std::vector<TimelineMarker> markers;  // sorted by time
    FIELDS(name, kind, target, clips, markers)
};

struct TimelineAsset : DataAsset {
    float duration = 0;  // seconds; 0: up to the end of the last clip or marker
    std::vector<TimelineTrack> tracks;
    FIELDS(duration, tracks)

    std::vector<const SignalEmitter*> signals;  // of all tracks, sorted by time

    const TimelineTrack* FindTrack(std::string_view trackName) const;
    void OnLoaded() override;
};
