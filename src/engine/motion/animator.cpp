/*
 * Runs a state machine over animation clips. Each Advance takes at most one transition, raises the
 * entry event of a new state, shifts the weights and adds the playing states to mMixer, which then
 * writes the pose and raises clip events. mPlaying is indexed like the controller's states, and
 * mCurrent is -1 until the first state is entered.
 */
#include "engine/motion/animator.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"

int AnimatorController::IndexOf(std::string_view state) const {
    const auto found = std::ranges::find(states, state, &AnimatorState::name);
    return found == states.end() ? -1 : static_cast<int>(found - states.begin());
}

void AnimatorController::OnLoaded() {
    for (AnimatorState& state : states) {
        // A single clip becomes a blend of one, so playback handles only `blend`. After the next
        // two steps its clips are not null and are in the order AddToPose searches.
        if (state.clip) state.blend = {{0, state.clip}};
        std::erase_if(state.blend, [](const BlendedClip& blended) { return !blended.clip; });
        std::ranges::stable_sort(state.blend, {}, &BlendedClip::at);
    }
    // Dropping transitions with unknown names here means TakeTransition can pass the result of
    // IndexOf to Enter unchecked.
    std::erase_if(transitions, [&](const AnimatorTransition& transition) {
        const bool isKnown = IndexOf(transition.to) >= 0 && (transition.from.empty() || IndexOf(transition.from) >= 0);
        if (!isKnown) LogError("{}: no states for the transition from {} to {}", path, transition.from, transition.to);
        return !isKnown;
    });
}

void Animator::SetTrigger(const std::string& name) {
    if (std::ranges::count(mTriggers, name) == 0) mTriggers.push_back(name);
}

bool Animator::Play(std::string_view state) {
    const int index = controller ? controller->IndexOf(state) : -1;
    if (index >= 0) Enter(index, 0);
    return index >= 0;
}

std::string_view Animator::CurrentState() const {
    if (!controller || controller->states.empty()) return {};
    // Before the first Advance, mCurrent is -1 and the initial state is reported.
    return controller->states.at(std::max(mCurrent, 0)).name;
}

void Animator::Rebind() {
    mMixer.Restore();
    mTriggers.clear();
    mFloats.clear();
    mCurrent = -1;
}

void Animator::OnDisable() {
    // Disabling just the component keeps the state. If the object is inactive, playback starts
    // again from the first state, but numbers set by SetFloat remain.
    if (Owner().IsActive()) return;
    mTriggers.clear();
    mCurrent = -1;
}

void Animator::Enter(int state, float fadeSeconds) {
    mPlaying.resize(controller->states.size());
    // Without a fade all other states stop at once. With one, the weights stay as they are and
    // Advance moves them step by step.
    if (fadeSeconds <= 0) {
        std::ranges::fill(mPlaying, Playing());
        mPlaying[state].weight = 1;
    }
    mPlaying[state].cursor = {};
    mCurrent = state;
    mFadeSeconds = fadeSeconds;
    mIsEntering = true;
}

// Returns the length of the state's first clip. Other clips of a blend are stretched to it.
float Animator::LengthOf(const AnimatorState& state) const {
    return state.blend.empty() ? 0 : state.blend[0].clip->length;
}

void Animator::TakeTransition() {
    const AnimatorState& state = controller->states[mCurrent];
    for (const AnimatorTransition& transition : controller->transitions) {
        if (!transition.from.empty() && transition.from != state.name) continue;
        // A looping clip's cursor grows past its length, so it too can leave after one round. A
        // trigger is used up only by a transition that fits the current state; otherwise it stays
        // set.
        const bool fits = transition.trigger.empty() ? mPlaying[mCurrent].cursor.time >= LengthOf(state)
                                                     : std::erase(mTriggers, transition.trigger) > 0;
        if (fits) return Enter(controller->IndexOf(transition.to), transition.seconds);
    }
}

void Animator::AddToPose(const AnimatorState& state, Playing& playing, float seconds) {
    if (state.blend.empty()) return;
    // Only the first clip has a cursor, so only its events are raised. Others are sampled at the
    // same share: halfway through a 1 s clip, a 2 s clip is sampled at 1 s.
    mMixer.Advance(state.blend[0].clip, playing.cursor, seconds * state.speed);
    const double share = LengthOf(state) > 0 ? playing.cursor.time / LengthOf(state) : 0;
    const auto add = [&](const BlendedClip& blended, float weight) {
        mMixer.Add(blended.clip, share * blended.clip->length, weight * playing.weight);
    };
    const auto set = mFloats.find(state.parameter);
    const float value = set == mFloats.end() ? 0 : set->second;
    const auto next = std::ranges::upper_bound(state.blend, value, {}, &BlendedClip::at);
    if (next == state.blend.begin()) return add(*next, 1);
    if (next == state.blend.end()) return add(next[-1], 1);
    // With clips at 0 and 2, a value of 0.5 gives way = 0.25, so they get 0.75 and 0.25 of the
    // state's weight.
    const float way = (value - next[-1].at) / (next->at - next[-1].at);
    add(next[-1], 1 - way);
    add(*next, way);
}

void Animator::Advance(float seconds) {
    if (!controller || controller->states.empty()) return;
    if (mCurrent < 0) Enter(0, 0);
    TakeTransition();
    // The flag is cleared before the event, so a Play called by a receiver raises its own entry
    // event in the next Advance.
    if (std::exchange(mIsEntering, false)) {
        const AnimatorState& entered = controller->states[mCurrent];
        if (!entered.onEnter.empty()) RaiseClipEvent(Owner(), entered.onEnter, entered.name);
        // A receiver may have called Rebind or deactivated the object, which leaves no state to
        // play.
        if (mCurrent < 0) return;
    }
    for (int i = 0; i < static_cast<int>(mPlaying.size()); ++i) {
        Playing& playing = mPlaying[i];
        playing.weight = Faded(playing.weight, i == mCurrent, mFadeSeconds, seconds);
        // States that fade out keep moving until their weight reaches 0. The current one is
        // advanced even at weight 0.
        if (i == mCurrent || playing.weight > 0) AddToPose(controller->states[i], playing, seconds);
    }
    mMixer.Apply(Owner());
}

void Animator::LateUpdate() { Advance(Frame::Instance().deltaTime); }

GATHERED(TextTypes& types) {
    types.AddComponent<Animator>("Animator");
    types.AddRecord<AnimatorController>("AnimatorController");
}
