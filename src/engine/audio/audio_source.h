// Plays a clip, such as a voice in a story, at its object's position until it is disabled.
#pragma once

#include "engine/audio/mixer.h"

class AudioSource : public Component {
public:
    std::shared_ptr<AudioClip> clip;
    float volume = 1, pitch = 1;
    bool loop = false;
    bool isSpatial = false;   // comes from the object's direction and gets quieter with the distance
    bool playOnAwake = true;  // starts whenever the component is enabled
    FIELDS(clip, volume, pitch, loop, isSpatial, playOnAwake)

    void Play(double fromSeconds = 0);  // replaces the current sound; does nothing without a clip
    void Stop();
    void SetPaused(bool paused);
    bool IsPlaying() const { return mVoice && !mVoice->isPaused; }

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void LateUpdate() override;

private:
    Ref<Voice> mVoice;
};
