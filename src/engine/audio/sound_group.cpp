/*
 * Plays sound effects by name. Groups join a shared list when enabled and leave it when disabled;
 * playing searches that list, reuses a voice begun moments ago or starts one in the mixer, and
 * stops the oldest when the group exceeds its limit.
 */
#include "engine/audio/sound_group.h"

#include "base/clock.h"
#include "base/gathered.h"
#include "engine/scene/prefab.h"

void SoundGroup::OnEnable() { Sounds::Instance().mGroups.push_back(this); }

void SoundGroup::OnDisable() { std::erase(Sounds::Instance().mGroups, this); }

SoundGroup* Sounds::Find(std::string_view name) const {
    const auto found = std::find_if(mGroups.rbegin(), mGroups.rend(),
                                    [&](SoundGroup* group) { return group->Owner().Name() == name; });
    return found == mGroups.rend() ? nullptr : *found;
}

Voice* Sounds::Play(std::string_view name, float volume) {
    SoundGroup* group = Find(name);
    if (!group || !group->clip) {
        LogWarning("The sound {} is not loaded", name);
        return nullptr;
    }
    auto& played = group->mPlayed;
    // Drops references to voices that are gone, so that the size, front and back used below
    // concern existing ones.
    std::erase_if(played, [](const Ref<Voice>& voice) { return !voice; });
    constexpr double kTogether = 0.03;  // seconds within which equal sounds are played only once
    const double now = Clock::Instance().real.Now();
    // A request 0.02 s after the first gets the same voice, so its own volume has no effect.
    if (!played.empty() && now - group->mLastBegin < kTogether) return played.back();
    group->mLastBegin = now;
    Voice& voice = Mixer::Instance().Play(group->clip, AudioBus::Effects, volume * group->volume);
    played.emplace_back(&voice);
    // With voices = 4, the fifth sound stops the first; zero or less counts as 1.
    if (std::ssize(played) > std::max(group->voices, 1)) played.front()->Stop();
    return &voice;
}

Voice* Sounds::PlayAt(std::string_view name, SceneObject& followed, float volume) {
    Voice* voice = Play(name, volume);
    if (voice) voice->Follow(followed);
    return voice;
}

bool Sounds::IsPlaying(std::string_view name) const {
    const SoundGroup* group = Find(name);
    return group && std::ranges::any_of(group->mPlayed, [](const auto& voice) { return voice != nullptr; });
}

GATHERED(TextTypes& types) { types.AddComponent<SoundGroup>("SoundGroup"); }
