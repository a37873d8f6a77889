// All that sounds now. Voices run on real time and end by the clock, so the game goes the same way whether it is heard
// from speakers, recorded, or silent.
#pragma once

#include <memory>
#include <vector>

#include "base/event.h"
#include "base/singleton.h"
#include "engine/audio/audio_clip.h"
#include "engine/scene/scene_object.h"

class AudioOutput;

enum class AudioBus { Effects, Music, Direct };  // whose master volume a voice has; Direct: none

// One playing of a clip. The mixer owns it: a Ref<Voice> reads null once it has ended.
class Voice : public Tracked {
public:
    std::shared_ptr<AudioClip> clip;
    AudioBus bus = AudioBus::Effects;
    float volume = 1, pitch = 1;
    bool loop = false;  // set before the frame ends, like the time
    bool isPaused = false;
    double time = 0;     // within the clip, in seconds
    Event<> OnFinished;  // at its end, or when it is stopped

    void Follow(SceneObject& object);  // it is heard from there, and stays where the object was last
    void Stop();

private:
    friend class AudioOutput;
    friend class Mixer;

    Ref<SceneObject> mFollowed;
    std::optional<Vector3> mPosition;  // none: flat
    bool mHasBegun = false, mIsStopped = false;
};

class Mixer : public Singleton<Mixer>, public Tracked {
public:
    Mixer();
    ~Mixer();

    float effectsVolume = 1, musicVolume = 1;
    Event<float> OnStep;  // at the end of each frame, with its real seconds: for fades

    Voice& Play(std::shared_ptr<AudioClip> clip, AudioBus bus, float volume = 1);
    std::vector<const Voice*> Playing() const;

    void SetOutput(std::unique_ptr<AudioOutput> output);  // null: silence
    AudioOutput* Output() const { return mOutput.get(); }

private:
    void Step();
    void Advance(Voice& voice, double seconds);

    std::vector<std::unique_ptr<Voice>> mVoices;
    std::unique_ptr<AudioOutput> mOutput;
    double mLastStep;
};
