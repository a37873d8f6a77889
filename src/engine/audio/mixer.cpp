/*
 * Keeps the list of voices and moves them forward at the end of each frame, with or without an
 * output. Step first lets the output account for the time that passed, then advances the voices,
 * raises OnStep and hands the resulting state to the output. Ended voices stay in the list until
 * the last line, so that the output can still release their channels.
 */
#include "engine/audio/mixer.h"

#include "engine/audio/audio_output.h"
#include "engine/frame.h"

void Voice::Follow(SceneObject& object) {
    mFollowed = &object;
    mPosition = object.Position();
}

void Voice::Stop() {
    // A second call does nothing, so OnFinished is raised only once. Life ends before the event,
    // so listeners already find the voice ended.
    if (!*Life()) return;
    mIsStopped = true;
    EndLife();
    OnFinished.Raise();
}

Mixer::Mixer() : mLastStep(Clock::Instance().real.Now()) { Frame::Instance().OnEnd.Add(this, &Mixer::Step); }

Mixer::~Mixer() = default;

Voice& Mixer::Play(std::shared_ptr<AudioClip> clip, AudioBus bus, float volume) {
    Need(clip.get(), "clip to play");
    // The list holds pointers, so the returned reference stays valid when the list grows. The
    // voice reaches the output in the next Step, which leaves the caller time to set its fields.
    Voice& voice = *mVoices.emplace_back(std::make_unique<Voice>());
    voice.clip = std::move(clip);
    voice.bus = bus;
    voice.volume = volume;
    return voice;
}

std::vector<const Voice*> Mixer::Playing() const {
    std::vector<const Voice*> playing;
    for (const auto& voice : mVoices)
        if (*voice->Life()) playing.push_back(voice.get());
    return playing;
}

void Mixer::SetOutput(std::unique_ptr<AudioOutput> output) { mOutput = std::move(output); }

void Mixer::Step() {
    const double now = Clock::Instance().real.Now(), seconds = now - std::exchange(mLastStep, now);
    if (mOutput) mOutput->Pass(seconds);
    // Uses indices, because listeners may add voices.
    for (size_t i = 0; i < mVoices.size(); ++i) Advance(*mVoices[i], seconds);
    OnStep.Raise(static_cast<float>(seconds));

    for (const auto& voice : mVoices) {
        // A new voice is not advanced in its first Step, because that frame's duration includes
        // time before its start.
        voice->mHasBegun = true;
        if (voice->mFollowed) voice->mPosition = voice->mFollowed->Position();
        if (!mOutput) continue;
        const float master = voice->bus == AudioBus::Effects ? effectsVolume
                             : voice->bus == AudioBus::Music ? musicVolume
                                                             : 1;
        if (*voice->Life()) mOutput->Sound(*voice, voice->volume * master);
        else mOutput->End(*voice);
    }
    std::erase_if(mVoices, [](const auto& voice) { return !*voice->Life(); });
}

void Mixer::Advance(Voice& voice, double seconds) {
    if (!*voice.Life() || !voice.mHasBegun || voice.isPaused) return;
    voice.time += seconds * voice.pitch;
    if (voice.time < voice.clip->Length()) return;
    if (voice.loop) {
        // Keeps the surplus, so that the loop stays in time: 10.2 in a clip of 10 seconds becomes
        // 0.2.
        voice.time = std::fmod(voice.time, voice.clip->Length());
        return;
    }
    voice.EndLife();
    RunAndLogErrors([&] { voice.OnFinished.Raise(); });
}
