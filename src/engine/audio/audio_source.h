// Plays one clip from its object, for as long as the object is active: a voice in a story, a timeline's sound.
#pragma once

#include "engine/audio/mixer.h"

class AudioSource : public Component {
public:
    std::shared_ptr<AudioClip> clip;
    float volume = 1, pitch = 1;
    bool loop = false;
    bool isSpatial = false;   // heard from the object's side, and softer from afar
    bool playOnAwake = true;  // and whenever it is switched on again
    FIELDS(clip, volume, pitch, loop, isSpatial, playOnAwake)

    void Play(double fromSeconds = 0);  // in place of what it was playing; nothing without a clip
    void Stop();
    void SetPaused(bool paused);
    bool IsPlaying() const { return mVoice && !mVoice->isPaused; }

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void LateUpdate() override;

private:
    Ref<Voice> mVoice;
};
