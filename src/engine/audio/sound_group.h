// Sound effects by name: Sounds::Instance().PlayAt("gun_l_01", gun). A name is available while an active scene object
// of this name has a SoundGroup.
#pragma once

#include <string_view>

#include "engine/audio/mixer.h"

class SoundGroup : public Component {
public:
    std::shared_ptr<AudioClip> clip;
    float volume = 1;
    int voices = 4;  // maximum simultaneous sounds; a new one replaces the oldest
    FIELDS(clip, volume, voices)

    void OnEnable() override;
    void OnDisable() override;  // sounds already playing continue to their end

private:
    friend class Sounds;

    std::vector<Ref<Voice>> mPlayed;  // the oldest first
    double mLastBegin = -1;
};

class Sounds : public Singleton<Sounds> {
public:
    // Play and PlayAt log a warning and return null if no group has this name. Equal sounds at nearly the same time are
    // played once and share the voice.
    Voice* Play(std::string_view name, float volume = 1);
    Voice* PlayAt(std::string_view name, SceneObject& followed, float volume = 1);

    bool Has(std::string_view name) const { return Find(name); }
    bool IsPlaying(std::string_view name) const;

private:
    friend class SoundGroup;
    SoundGroup* Find(std::string_view name) const;

    std::vector<SoundGroup*> mGroups;  // if two groups have the same name, the one enabled later is used
};
