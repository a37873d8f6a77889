// Plays one clip at a time on its object, without fades.
#pragma once

#include "engine/motion/clip_mixer.h"
#include "engine/scene/late_order.h"

class ClipPlayer : public Component {
public:
    static constexpr int kOrder = LateOrder::kClips;

    std::shared_ptr<AnimationClip> clip;
    std::vector<std::shared_ptr<AnimationClip>> clips;
    bool playsOnAwake = true;  // starts whenever the component is enabled
    FIELDS(clip, clips, playsOnAwake)

    // Clips are named after their files. An empty name returns `clip`.
    std::shared_ptr<AnimationClip> FindClip(std::string_view name) const;
    bool Play(std::string_view name = "");  // does not restart a playing clip; false if there is no such clip
    void Stop();                            // keeps the current pose
    void Rewind() { mCursor = {}; }
    bool IsPlaying() const { return mPlaying != nullptr; }
    // Applies the clip's pose at this time, without events.
    void Sample(std::string_view name, float seconds);

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void LateUpdate() override;

private:
    ClipMixer mMixer;
    std::shared_ptr<AnimationClip> mPlaying;
    ClipCursor mCursor;
};
