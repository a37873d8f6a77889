// An animation of a component's children, defined in the UI package.
#pragma once

#include <string>
#include <vector>

#include "engine/tween.h"
#include "engine/ui/object.h"

namespace ui {

ENUM(StepKind, Fade, Move, Scale, Turn, Page, Play, Sound, Hook)

struct TransitionStep {
    StepKind kind = StepKind::Fade;
    Ref<Object> target;
    float at = 0, time = 0;
    // Start and end value: opacity (Fade) or degrees (Turn) in x, offset from the normal position (Move), or scale.
    Vector2 from{0, 0}, to{0, 0};
    Ease ease = Ease::OutQuad;
    std::string name;
    int page = 0;
    bool isFirst = true;
};

class Transition final : public Tracked {
public:
    Transition(Component& owner, std::string name) : mOwner(owner), mName(std::move(name)) {}

    const std::string& Name() const { return mName; }
    Component& Owner() const { return mOwner; }
    void AddStep(TransitionStep step);

    static constexpr int kForever = -1;
    // Shows the start state immediately, even before the delay. The callback is called at the end, but not after Stop
    // or another Play.
    void Play(Callback<void()> onComplete = nullptr) { Play(1, startDelay, std::move(onComplete)); }
    void Play(int times, float delay, Callback<void()> onComplete = nullptr);
    void PlayReversed(int times = 1, float delay = 0, Callback<void()> onComplete = nullptr);
    // Shows the end state, or the start state if no time has passed since Play.
    void Stop();
    bool IsPlaying() const { return mPlaying; }

    float Duration() const { return mDuration; }  // seconds, without repetitions
    float timeScale = 1;
    bool followsGameTime = false;  // false: real time, which continues while the game is paused
    bool ignoresPause = false;     // continues while all UI animations are paused
    float startDelay = 0;          // seconds
    int autoPlayTimes = 0;         // how often it plays when the component is added to the stage
    void SetHook(std::string name, Callback<void()> call);

    void Advance(float seconds);

private:
    void Start(int times, float delay, bool reversed, Callback<void()> onComplete);
    void Show(float time);
    void FireBetween(float before, float now);  // runs sounds, hooks and page changes up to `now`
    void Fire(const TransitionStep& step);

    Component& mOwner;
    const std::string mName;
    std::vector<TransitionStep> mSteps;
    std::vector<std::pair<std::string, Callback<void()>>> mHooks;
    Callback<void()> mOnComplete;
    float mDuration = 0, mDelay = 0, mTime = 0;
    int mTimesLeft = 0, mRun = 0;
    bool mPlaying = false, mReversed = false, mMoved = false;
};

}  // namespace ui
