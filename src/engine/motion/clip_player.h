// Plays one clip at a time on its object, without fades. Clips go by the names of their files.
#pragma once

#include "engine/motion/clip_mixer.h"
#include "engine/scene/late_order.h"

class ClipPlayer : public Component {
public:
    static constexpr int kOrder = LateOrder::kClips;

    std::shared_ptr<AnimationClip> clip;                // the default one
    std::vector<std::shared_ptr<AnimationClip>> clips;  // further ones
    bool playsOnAwake = true;                           // whenever it is switched on
    FIELDS(clip, clips, playsOnAwake)

    // The empty name is the default clip.
    std::shared_ptr<AnimationClip> FindClip(std::string_view name) const;
    bool Play(std::string_view name = "");  // one that is playing goes on; false when there is no such clip
    void Stop();                            // things stay where they are
    void Rewind() { mCursor = {}; }
    bool IsPlaying() const { return mPlaying != nullptr; }
    void Sample(std::string_view name, float seconds);  // takes this pose now, without events

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void LateUpdate() override;

private:
    ClipMixer mMixer;
    std::shared_ptr<AnimationClip> mPlaying;
    ClipCursor mCursor;
};
