/*
 * Keeps a weight and a cursor per named clip and mixes the weighted ones into one pose. CrossFade
 * chooses the current state; LateUpdate then shifts the weights towards it, advances the states
 * that still count and applies the mix.
 */
#include "engine/motion/named_state_player.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"

float NamedState::NormalizedTime() const {
    // Exceeds 1 in a looping clip, whose cursor is not reset: 5 seconds into a clip of 2 seconds
    // gives 2.5, the middle of the third round.
    return mClip->length > 0 ? static_cast<float>(mCursor.time / mClip->length) : 0;
}

void NamedState::SetNormalizedTime(float share) {
    // The new cursor is fresh again, so events at exactly this time are still to be raised.
    mCursor = {std::max(0.0f, share) * mClip->length};
    mHasEnded = false;
}

NamedState& NamedStatePlayer::AddState(const std::string& name, std::shared_ptr<AnimationClip> clip) {
    Need(clip.get(), "the clip of a state");
    NamedState* state = FindState(name);
    // An existing state keeps its address, time and weight when its clip is replaced, so
    // references to it stay valid.
    if (!state) state = mStates.emplace_back(std::make_unique<NamedState>()).get();
    state->mName = name;
    state->mClip = std::move(clip);
    return *state;
}

NamedState* NamedStatePlayer::FindState(std::string_view name) const {
    for (const auto& state : mStates)
        if (state->mName == name) return state.get();
    return nullptr;
}

void NamedStatePlayer::DestroyStates() { mStates.clear(); }

void NamedStatePlayer::CrossFade(NamedState& state, float seconds) {
    if (state.mHasEnded) state.SetNormalizedTime(0);
    mCurrent = &state;
    mFadeSeconds = seconds;
    // A real fade leaves the weights to LateUpdate. A cut sets them here and rewinds the states it
    // silences.
    if (seconds > 0) return;
    for (const auto& other : mStates) {
        if (other.get() != &state && other->mWeight > 0) other->SetNormalizedTime(0);
        other->mWeight = other.get() == &state;
    }
}

void NamedStatePlayer::Stop() {
    mCurrent = nullptr;
    for (const auto& state : mStates) {
        state->mWeight = 0;
        state->SetNormalizedTime(0);
    }
}

bool NamedStatePlayer::Advance(NamedState& state, float seconds) {
    const float round = std::floor(state.NormalizedTime());
    mMixer.Advance(state.mClip, state.mCursor, seconds);
    mMixer.Add(state.mClip, state.mCursor.time, state.mWeight);
    if (seconds <= 0) return false;
    // A new round shows in the whole part: from 1.9 to 2.1 seconds in a clip of 2 seconds, it goes
    // from 0 to 1.
    if (state.IsLooping() && state.mClip->length > 0) return std::floor(state.NormalizedTime()) > round;
    // The flag is set on reaching the end, so a clip that holds its last pose reports its end
    // once.
    return state.mCursor.time >= state.mClip->length && !std::exchange(state.mHasEnded, true);
}

void NamedStatePlayer::LateUpdate() {
    if (!mCurrent) return;
    const float seconds = Frame::Instance().deltaTime;
    Callback<void()> onEnd;
    for (const auto& state : mStates) {
        const bool isCurrent = state.get() == mCurrent;
        if (!isCurrent && state->mWeight <= 0) continue;
        state->mWeight = Faded(state->mWeight, isCurrent, mFadeSeconds, seconds);
        if (!isCurrent && state->mWeight <= 0) state->SetNormalizedTime(0);
        else if (Advance(*state, seconds) && isCurrent) onEnd = std::exchange(state->onEnd, nullptr);
    }
    mMixer.Apply(Owner());
    onEnd();
}

GATHERED(TextTypes& types) { types.AddComponent<NamedStatePlayer>("NamedStatePlayer"); }
