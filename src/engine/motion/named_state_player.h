// Plays clips that code has put under names, with cross-fades between them, and tells when one has reached its end.
#pragma once

#include "engine/motion/clip_mixer.h"
#include "engine/scene/late_order.h"

class NamedState : public Tracked {
public:
    // Called once, when it reaches its end (a looping one: that of a round) while it is the current state.
    Callback<void()> onEnd;

    const std::string& Name() const { return mName; }
    bool IsLooping() const { return mClip->looping; }
    float Weight() const { return mWeight; }
    float NormalizedTime() const;  // 0 at its start, 1 at its end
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

    NamedState& AddState(const std::string& name, std::shared_ptr<AnimationClip> clip);  // a known name gets this clip
    NamedState* FindState(std::string_view name) const;                                  // null when there is none
    bool HasState(std::string_view name) const { return FindState(name); }
    void DestroyStates();

    // A state goes on from its time, which is 0 again once it was stopped, has faded out or has ended. One that does
    // not loop holds its last pose.
    void Play(NamedState& state) { CrossFade(state, 0); }
    void CrossFade(NamedState& state, float seconds);  // all weights move by 1 / seconds a second
    NamedState* CurrentState() const { return mCurrent; }
    void Stop();  // things stay where they are

    void LateUpdate() override;

private:
    bool Advance(NamedState& state, float seconds);  // whether it has reached an end

    std::vector<std::unique_ptr<NamedState>> mStates;
    Ref<NamedState> mCurrent;
    float mFadeSeconds = 0;
    ClipMixer mMixer;
};
