/*
 * Plays timed steps on objects. Fade, Move, Scale and Turn are computed afresh from the time by
 * Show, while the other kinds fire once as the time passes them. Start registers the transition
 * with Animations, Advance moves the time on, and Stop or the last repetition unregisters it.
 * Fired steps and the callback may restart or destroy the transition, so the loops compare the run
 * number and hold a Ref to it.
 */
#include "engine/ui/transition.h"

#include <algorithm>

#include "base/under_way.h"
#include "engine/ui/animations.h"
#include "engine/ui/component.h"
#include "engine/ui/controller.h"
#include "engine/ui/stage.h"

namespace ui {

void Transition::AddStep(TransitionStep step) {
    // First in the order of adding, not by time. Show gives such a step its start value even
    // before its time comes.
    step.isFirst = std::ranges::none_of(
        mSteps, [&](const TransitionStep& other) { return other.kind == step.kind && other.target == step.target; });
    mDuration = std::max(mDuration, step.at + step.time);
    mSteps.push_back(std::move(step));
}

void Transition::SetHook(std::string name, Callback<void()> call) {
    std::erase_if(mHooks, [&](const auto& hook) { return hook.first == name; });
    mHooks.emplace_back(std::move(name), std::move(call));
}

void Transition::Play(int times, float delay, Callback<void()> onComplete) {
    Start(times, delay, false, std::move(onComplete));
}

void Transition::PlayReversed(int times, float delay, Callback<void()> onComplete) {
    Start(times, delay, true, std::move(onComplete));
}

void Transition::Start(int times, float delay, bool reversed, Callback<void()> onComplete) {
    mOnComplete = std::move(onComplete);
    mTimesLeft = times;
    mDelay = delay;
    mReversed = reversed;
    mTime = 0;
    mPlaying = true;
    mMoved = false;
    ++mRun;
    Show(reversed ? mDuration : 0);
    // Starting from -1 includes steps at time 0. With a delay, Advance fires them when the delay
    // is over.
    if (delay <= 0) FireBetween(-1, 0);
    Animations::Instance().Start(*this);
}

void Transition::Stop() {
    if (!mPlaying) return;
    mPlaying = false;
    mOnComplete = nullptr;
    Animations::Instance().Stop(*this);
    if (mMoved) Show(mReversed ? 0 : mDuration);
}

void Transition::Advance(float seconds) {
    seconds *= timeScale;
    if (seconds <= 0) return;
    mMoved = true;
    if (mTimesLeft != kForever) underWay.motion = true;
    if (mDelay > 0) {
        mDelay -= seconds;
        if (mDelay > 0) return;
        // Time left over from the delay counts for the animation: with 0.1 s of delay left, an
        // advance of 0.25 s plays 0.15 s.
        seconds = -mDelay;
        FireBetween(-1, 0);
    }

    const Ref<Transition> self = this;
    const int run = mRun;
    const auto goesOn = [&] { return self && mPlaying && mRun == run; };
    while (goesOn()) {
        const float before = mTime;
        // Stops at the end of a repetition and carries the rest into the next: at 0.9 of 1 s, an
        // advance of 0.3 s ends at 0.2.
        mTime = std::min(mTime + seconds, mDuration);
        seconds -= mTime - before;
        Show(mReversed ? mDuration - mTime : mTime);
        FireBetween(before, mTime);
        if (!goesOn() || mTime < mDuration) return;

        if (mTimesLeft > 0) --mTimesLeft;
        // A duration of zero ends even an endless transition, since the loop would use up no time.
        // kForever is negative, so it is not counted down.
        if (mTimesLeft == 0 || mDuration <= 0) {
            mPlaying = false;
            Animations::Instance().Stop(*this);
            // The state is cleared first, so the callback can start the transition again.
            std::exchange(mOnComplete, nullptr)();
            return;
        }
        if (seconds <= 0) return;
        mTime = 0;
        FireBetween(-1, 0);
    }
}

void Transition::Show(float time) {
    for (const TransitionStep& step : mSteps) {
        Object* target = step.target;
        // Relies on the order of StepKind, where the kinds from Page on have no value to show. A
        // later step for the same target and kind waits for its time, so that it does not
        // overwrite the earlier one.
        if (!target || step.kind >= StepKind::Page || (time < step.at && !step.isFirst)) continue;
        const float share = step.time > 0 ? (time - step.at) / step.time : time >= step.at ? 1 : 0;
        const Vector2 value = step.from + (step.to - step.from) * Eased(step.ease, std::clamp(share, 0.0f, 1.0f));
        if (step.kind == StepKind::Fade) target->SetAlpha(value.x);
        else if (step.kind == StepKind::Move) target->SetShift(value);
        else if (step.kind == StepKind::Scale) target->SetScale(value.x, value.y);
        else if (step.kind == StepKind::Turn) target->SetRotation(value.x);
    }
}

void Transition::FireBetween(float before, float now) {
    const Ref<Transition> self = this;
    const int run = mRun;
    for (size_t i = 0; self && mRun == run && i < mSteps.size(); ++i) {
        // In reverse, a step at 0.5 of 2 s fires at 1.5. The range leaves out `before` and
        // includes `now`, so successive calls fire a step once.
        const float at = mReversed ? mDuration - mSteps[i].at : mSteps[i].at;
        if (mSteps[i].kind >= StepKind::Page && before < at && at <= now) Fire(mSteps[i]);
    }
}

void Transition::Fire(const TransitionStep& step) {
    if (step.kind == StepKind::Sound) return Stage::Instance().PlaySound(step.name);
    if (step.kind == StepKind::Hook) {
        const auto hook = std::ranges::find_if(mHooks, [&](const auto& entry) { return entry.first == step.name; });
        // Calls a copy, because the hook may replace itself through SetHook.
        if (hook != mHooks.end()) Callback<void()>(hook->second)();
        return;
    }
    auto* component = dynamic_cast<Component*>(static_cast<Object*>(step.target));
    if (!component) return;
    if (step.kind == StepKind::Play) {
        if (Transition* transition = component->GetTransition(step.name)) transition->Play();
    } else if (Controller* controller = component->GetController(step.name)) {
        controller->SetSelectedIndex(step.page);
    }
}

}  // namespace ui
