// Sound effects by name: Sounds::Instance().PlayAt("gun_l_01", gun). A name is known while an active scene object of
// that name has a SoundGroup.
#pragma once

#include <string_view>

#include "engine/audio/mixer.h"

class SoundGroup : public Component {
public:
    std::shared_ptr<AudioClip> clip;
    float volume = 1;
    int voices = 4;  // at a time: one more takes the place of the oldest
    FIELDS(clip, volume, voices)

    void OnEnable() override;
    void OnDisable() override;  // what it is playing rings out

private:
    friend class Sounds;

    std::vector<Ref<Voice>> mPlayed;  // the oldest first
    double mLastBegin = -1;
};

class Sounds : public Singleton<Sounds> {
public:
    // Both give null, and leave a warning, when there is no such group. Of equal ones that begin together only the
    // first is played: it stands for them all.
    Voice* Play(std::string_view name, float volume = 1);
    Voice* PlayAt(std::string_view name, SceneObject& followed, float volume = 1);

    bool Has(std::string_view name) const { return Find(name); }
    bool IsPlaying(std::string_view name) const;

private:
    friend class SoundGroup;
    SoundGroup* Find(std::string_view name) const;

    std::vector<SoundGroup*> mGroups;  // of two with one name, the later one counts
};
