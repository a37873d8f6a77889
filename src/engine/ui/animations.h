// Runs the UI's transitions and tweens, by default in real time. They can be paused together.
//
//     mTween = &ui::Animate(mShown, amount, 0.25f, Guard(this, [this](float value) { … }));
//     if (mTween) mTween->Kill();  // mTween is a Ref<Tween>
#pragma once

#include "engine/tween.h"

namespace ui {

class Transition;

class Animations : public Singleton<Animations> {
public:
    bool IsPaused() const { return mPaused; }
    void SetPaused(bool paused);

    void Add(Tween& tween);
    void Start(Transition& transition);
    void Stop(const Transition& transition);
    void Advance(float gameSeconds, float realSeconds);
    bool AnyPlaying() const { return !mTransitions.empty(); }

private:
    bool mPaused = false;
    std::vector<Ref<Tween>> mTweens;
    std::vector<Ref<Transition>> mTransitions;
};

// Like TweenValue, but in real time, and paused together with the UI's other animations.
template <class T, class Setter>
Tween& Animate(const T& from, const T& to, float duration, Setter setter) {
    Tween& tween = TweenValue(from, to, duration, std::move(setter)).SetRealTime();
    Animations::Instance().Add(tween);
    return tween;
}

}  // namespace ui
