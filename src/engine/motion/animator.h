// Plays clips according to a state machine in an asset; code only sets triggers and numbers.
//
//     AnimatorController {
//         states = [ { name = "Idle", clip = "…/Idle.asset" }, { name = "Wave", clip = "…/Wave.asset" } ]
//         transitions = [ { to = "Wave", trigger = "Greet", seconds = 0.2 }, { from = "Wave", to = "Idle" } ]
//     }
#pragma once

#include <map>

#include "engine/motion/clip_mixer.h"
#include "engine/scene/late_order.h"

struct BlendedClip {
    float at = 0;  // value of the state's parameter at which only this clip plays
    std::shared_ptr<AnimationClip> clip;
    FIELDS(at, clip)
};

struct AnimatorState {
    std::string name;
    std::shared_ptr<AnimationClip> clip;  // null: plays `blend`, or nothing if that is empty
    std::string parameter;                // name of the number that selects and mixes the clips of `blend`
    std::vector<BlendedClip> blend;
    float speed = 1;
    std::string onEnter;  // clip event raised when the state begins, with the state's name as parameter
    FIELDS(name, clip, parameter, blend, speed, onEnter)
};

struct AnimatorTransition {
    std::string from, to;  // empty `from`: any state
    std::string trigger;   // starts the transition; empty: it starts when the current state's clip ends
    float seconds = 0;     // duration of the cross-fade
    FIELDS(from, to, trigger, seconds)
};

struct AnimatorController : DataAsset {
    std::vector<AnimatorState> states;            // the first is the initial state
    std::vector<AnimatorTransition> transitions;  // the first one whose conditions are met is used
    FIELDS(states, transitions)

    int IndexOf(std::string_view state) const;  // -1 if there is none
    void OnLoaded() override;
};

class Animator : public Component {
public:
    static constexpr int kOrder = LateOrder::kClips;

    std::shared_ptr<AnimatorController> controller;
    FIELDS(controller)

    void SetTrigger(const std::string& name);  // stays set until a transition uses it
    void SetFloat(const std::string& name, float value) { mFloats[name] = value; }
    bool Play(std::string_view state);  // without a fade; returns false if there is no such state
    std::string_view CurrentState() const;
    void Rebind();  // resets pose, state, triggers and numbers
    void Advance(float seconds);

    void OnDisable() override;
    void LateUpdate() override;

private:
    struct Playing {
        ClipCursor cursor;
        float weight = 0;
    };

    void Enter(int state, float fadeSeconds);
    void TakeTransition();
    float LengthOf(const AnimatorState& state) const;
    void AddToPose(const AnimatorState& state, Playing& playing, float seconds);

    std::vector<Playing> mPlaying;  // one per state of the controller
    int mCurrent = -1;
    bool mIsEntering = false;
    float mFadeSeconds = 0;
    std::vector<std::string> mTriggers;
    std::map<std::string, float> mFloats;
    ClipMixer mMixer;
};
