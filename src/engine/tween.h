// Changes values over time:
//
//     TweenValue(from, to, 0.3f, Guard(this, [this](float x) { … })).SetEase(Ease::InQuad);
//
// The engine owns the tweens. To control one later, keep a Ref<Tween>, which becomes null when the tween ends.
#pragma once

#include <memory>
#include <vector>

#include "base/names.h"
#include "base/singleton.h"
#include "base/tracked.h"
#include "engine/math.h"

ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InQuint, OutQuint, InOutSine, InCubic, OutCubic, OutBack, OutBounce)

float Eased(Ease ease, float progress);

class Tween : public Tracked {
public:
    Tween& SetEase(Ease ease) { return mEase = ease, *this; }
    Tween& SetDelay(float seconds) { return mDelay = seconds, *this; }
    Tween& SetRealTime() { return mRealTime = true, *this; }      // continues while the game is paused
    Tween& SetLoops(int count) { return mLoops = count, *this; }  // -1: forever
    // Tweens::KillAllOf(target) stops the tween.
    Tween& SetTarget(const Tracked* target) { return mTarget = target, *this; }
    Tween& OnStart(Callback<void()> call) { return mOnStart = std::move(call), *this; }
    Tween& OnComplete(Callback<void()> call) { return mOnComplete = std::move(call), *this; }

    void Kill();      // without calling OnComplete
    void Complete();  // runs the last step and OnComplete now
    void SetPaused(bool paused) { mPaused = paused; }
    float Progress() const;

private:
    friend class Tweens;

    void Advance(float seconds);

    Callback<void(float)> mStep;
    Callback<void()> mOnStart, mOnComplete;
    const Tracked* mTarget = nullptr;
    float mDuration = 0, mDelay = 0, mTime = 0;
    int mLoops = 1;
    Ease mEase = Ease::OutQuad;
    bool mRealTime = false, mPaused = false, mStarted = false;
};

class Tweens : public Singleton<Tweens> {
public:
    Tween& Add(float duration, Callback<void(float)> step);  // the step gets the progress, 0 to 1
    void Advance(float gameSeconds, float realSeconds);
    void KillAllOf(const Tracked* target);

private:
    std::vector<std::unique_ptr<Tween>> mTweens;
};

template <class T, class Setter>
Tween& TweenValue(const T& from, const T& to, float duration, Setter setter) {
    return Tweens::Instance().Add(duration, Unguarded([from, to, setter = Callback<void(T)>(setter)](float progress) {
                                      if constexpr (std::is_same_v<T, Quaternion>)
                                          setter(glm::slerp(from, to, progress));
                                      else setter(from + (to - from) * progress);
                                  }));
}

// To cancel the call, kill the returned tween.
inline Tween& DelayedCall(float seconds, Callback<void()> call) {
    return Tweens::Instance().Add(seconds, nullptr).OnComplete(std::move(call));
}
