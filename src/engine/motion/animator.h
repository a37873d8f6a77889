// Plays clips by a state machine that an asset describes; code only pulls triggers and sets numbers.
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
    float at = 0;  // the value at which it alone is seen
    std::shared_ptr<AnimationClip> clip;
    FIELDS(at, clip)
};

struct AnimatorState {
    std::string name;
    std::shared_ptr<AnimationClip> clip;  // none: it moves nothing
    std::string parameter;                // in place of one clip: this number mixes two neighbours of the blend
    std::vector<BlendedClip> blend;
    float speed = 1;
    std::string onEnter;  // raised like a clip's event of this function, with the state's name
    FIELDS(name, clip, parameter, blend, speed, onEnter)
};

struct AnimatorTransition {
    std::string from, to;  // from nothing: from any state
    std::string trigger;   // none: when the state has played to its end
    float seconds = 0;     // of the cross-fade
    FIELDS(from, to, trigger, seconds)
};

struct AnimatorController : DataAsset {
    std::vector<AnimatorState> states;            // it begins in the first
    std::vector<AnimatorTransition> transitions;  // the first that fits is taken
    FIELDS(states, transitions)

    int IndexOf(std::string_view state) const;  // -1 when there is none
    void OnLoaded() override;
};

class Animator : public Component {
public:
    static constexpr int kOrder = LateOrder::kClips;

    std::shared_ptr<AnimatorController> controller;
    FIELDS(controller)

    void SetTrigger(const std::string& name);  // stays set until a transition takes it
    void SetFloat(const std::string& name, float value) { mFloats[name] = value; }
    bool Play(std::string_view state);  // from its start, without a fade; false when there is no such state
    std::string_view CurrentState() const;
    void Rebind();  // as it was at first: pose, state, triggers and numbers
    void Advance(float seconds);

    void OnDisable() override;  // it starts over when its object comes back, and goes on when only it was off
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

    std::vector<Playing> mPlaying;  // by state
    int mCurrent = -1;
    bool mIsEntering = false;
    float mFadeSeconds = 0;
    std::vector<std::string> mTriggers;
    std::map<std::string, float> mFloats;
    ClipMixer mMixer;
};
