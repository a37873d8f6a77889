#include "engine/tween.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/log.h"

float Eased(Ease ease, float t) {
    const float rest = 1 - t;
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::InQuad: return t * t;
        case Ease::OutQuad: return 1 - rest * rest;
        case Ease::InOutQuad: return t < 0.5f ? 2 * t * t : 1 - 2 * rest * rest;
        case Ease::InQuint: return t * t * t * t * t;
        case Ease::OutQuint: return 1 - rest * rest * rest * rest * rest;
        case Ease::InOutSine: return 0.5f - 0.5f * std::cos(std::numbers::pi_v<float> * t);
        case Ease::InCubic: return t * t * t;
        case Ease::OutCubic: return 1 - rest * rest * rest;
        case Ease::OutBack: return 1 - rest * rest * (2.70158f * rest - 1.70158f);
        case Ease::OutBounce: {
            const float part = t < 1 / 2.75f ? 0 : t < 2 / 2.75f ? 1.5f : t < 2.5f / 2.75f ? 2.25f : 2.625f;
            const float lift = part == 0 ? 0 : part == 1.5f ? 0.75f : part == 2.25f ? 0.9375f : 0.984375f;
            const float x = t - part / 2.75f;
            return 7.5625f * x * x + lift;
        }
    }
    return t;
}

float Tween::Progress() const { return mDuration > 0 ? std::clamp((mTime - mDelay) / mDuration, 0.0f, 1.0f) : 1; }

void Tween::Kill() { EndLife(); }

void Tween::Complete() {
    if (!*Life()) return;
    EndLife();  // first, so that a callback that calls Complete again does nothing
    if (!mStarted) mOnStart();
    mStep(1);
    mOnComplete();
}

void Tween::Advance(float seconds) {
    if (mPaused) return;
    mTime += seconds;
    if (mTime < mDelay) return;
    const auto life = Life();
    if (!mStarted) {
        mStarted = true;
        mOnStart();
        if (!*life) return;
    }
    if (mTime >= mDelay + mDuration && --mLoops == 0) {
        Complete();
        return;
    }
    if (mTime >= mDelay + mDuration) mTime = mDelay + (mDuration > 0 ? std::fmod(mTime - mDelay, mDuration) : 0);
    mStep(Eased(mEase, Progress()));
}

Tween& Tweens::Add(float duration, Callback<void(float)> step) {
    Tween& tween = *mTweens.emplace_back(std::make_unique<Tween>());
    tween.mDuration = duration;
    tween.mStep = std::move(step);
    return tween;
}

void Tweens::Advance(float gameSeconds, float realSeconds) {
    // Tweens added by a running one start in the next frame.
    for (size_t i = 0, count = mTweens.size(); i < count; ++i) {
        Tween& tween = *mTweens[i];
        if (!*tween.Life()) continue;
        if (!RunAndLogErrors([&] { tween.Advance(tween.mRealTime ? realSeconds : gameSeconds); })) tween.Kill();
    }
    std::erase_if(mTweens, [](const auto& tween) { return !*tween->Life(); });
}

void Tweens::KillAllOf(const Tracked* target) {
    for (const auto& tween : mTweens)
        if (tween->mTarget == target) tween->Kill();
}
