// Plays clips by name, with cross-fades, and calls back when one has ended.
#pragma once

#include "engine/motion/clip_mixer.h"
#include "engine/scene/late_order.h"

class NamedState : public Tracked {
public:
    // Called when the clip ends or starts again while this is the current state, and then removed.
    Callback<void()> onEnd;

    const std::string& Name() const { return mName; }
    bool IsLooping() const { return mClip->looping; }
    float Weight() const { return mWeight; }
    float NormalizedTime() const;  // 0 at the start, 1 at the end
    void SetNormalizedTime(float share);

private:
    friend class NamedStatePlayer;

    std::string mName;
    std::shared_ptr<AnimationClip> mClip;
    ClipCursor mCursor;
    float mWeight = 0;
    bool mHasEnded = false;
};

class NamedStatePlayer : public Component {
public:
    static constexpr int kOrder = LateOrder::kClips;

    // Replaces the clip if the state exists.
    NamedState& AddState(const std::string& name, std::shared_ptr<AnimationClip> clip);
    NamedState* FindState(std::string_view name) const;
    bool HasState(std::string_view name) const { return FindState(name); }
    void DestroyStates();

    // Continues a state that is still playing, instead of restarting it. A clip that does not loop holds its last pose.
    void Play(NamedState& state) { CrossFade(state, 0); }
    void CrossFade(NamedState& state, float seconds);
    NamedState* CurrentState() const { return mCurrent; }
    void Stop();  // keeps the current pose

    void LateUpdate() override;

private:
    bool Advance(NamedState& state, float seconds);  // returns whether the clip has just ended or started again

    std::vector<std::unique_ptr<NamedState>> mStates;
    Ref<NamedState> mCurrent;
    float mFadeSeconds = 0;
    ClipMixer mMixer;
};
