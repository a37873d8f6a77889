// All current sounds. Voices advance in real time and end after their length, even without a sound card.
#pragma once

#include <memory>
#include <vector>

#include "base/event.h"
#include "base/singleton.h"
#include "engine/audio/audio_clip.h"
#include "engine/scene/scene_object.h"

class AudioOutput;

enum class AudioBus { Effects, Music, Direct };  // volume setting of a sound: effectsVolume, musicVolume or none

// One playback of a clip, owned by the mixer: a Ref<Voice> becomes null when it ends.
class Voice : public Tracked {
public:
    std::shared_ptr<AudioClip> clip;
    AudioBus bus = AudioBus::Effects;
    float volume = 1, pitch = 1;
    bool loop = false;  // set `loop` and `time` in the frame of Mixer::Play; later changes are not heard
    bool isPaused = false;
    double time = 0;     // seconds within the clip
    Event<> OnFinished;  // raised when the voice ends or is stopped

    // If the object is destroyed, the sound stays at its last position.
    void Follow(SceneObject& object);
    void Stop();

private:
    friend class AudioOutput;
    friend class Mixer;

    Ref<SceneObject> mFollowed;
    std::optional<Vector3> mPosition;  // std::nullopt: not spatial
    bool mHasBegun = false, mIsStopped = false;
};

class Mixer : public Singleton<Mixer>, public Tracked {
public:
    Mixer();
    ~Mixer();

    float effectsVolume = 1, musicVolume = 1;
    Event<float> OnStep;  // raised at the end of each frame, with its duration in real seconds

    Voice& Play(std::shared_ptr<AudioClip> clip, AudioBus bus, float volume = 1);
    std::vector<const Voice*> Playing() const;

    void SetOutput(std::unique_ptr<AudioOutput> output);  // null: no sound
    AudioOutput* Output() const { return mOutput.get(); }

private:
    void Step();
    void Advance(Voice& voice, double seconds);

    std::vector<std::unique_ptr<Voice>> mVoices;
    std::unique_ptr<AudioOutput> mOutput;
    double mLastStep;
};
