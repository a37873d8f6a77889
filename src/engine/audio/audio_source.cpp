/*
 * Gives a scene object one voice of the mixer at a time. Play copies the component's settings into
 * a new voice, and LateUpdate keeps passing on volume and pitch; changes to the other settings
 * wait for the next Play.
 */
#include "engine/audio/audio_source.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

void AudioSource::Play(double fromSeconds) {
    Stop();
    if (!clip || (!loop && fromSeconds >= clip->Length())) return;
    mVoice = &Mixer::Instance().Play(clip, AudioBus::Effects, volume);
    mVoice->pitch = pitch;
    mVoice->loop = loop;
    // A loop of 10 seconds started from 23 begins at 3; negative times begin at 0.
    mVoice->time = std::fmod(std::max(fromSeconds, 0.0), clip->Length());
    if (isSpatial) mVoice->Follow(Owner());
}

void AudioSource::Stop() {
    if (mVoice) mVoice->Stop();
}

void AudioSource::SetPaused(bool paused) {
    if (mVoice) mVoice->isPaused = paused;
}

void AudioSource::OnEnable() {
    if (playOnAwake) Play();
}

void AudioSource::LateUpdate() {
    if (!mVoice) return;
    mVoice->volume = volume;
    mVoice->pitch = pitch;
}

GATHERED(TextTypes& types) { types.AddComponent<AudioSource>("AudioSource"); }
