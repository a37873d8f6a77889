// The named clips of ships and weapons, such as rocking and sinking, and their events that start effects.
#pragma once

#include "battle/weapons/skill_effect_trigger.h"
#include "engine/motion/clip_player.h"
#include "engine/motion/named_state_player.h"

struct AnimationNameAndClipPair {
    std::string Name;
    std::shared_ptr<AnimationClip> Clip;
    bool IsValid = true;
    FIELDS(Name, Clip, IsValid)
};

class NamedAnimationPlayer : public Component {
public:
    Ref<NamedStatePlayer> Player;  // if null, nothing moves and all clips end at once
    std::vector<AnimationNameAndClipPair> NamedAnimationClipList;
    FIELDS(Player, NamedAnimationClipList)

    void AddAnimationClip(const std::string& key, std::shared_ptr<AnimationClip> clip);
    bool HasAnim(const std::string& stateName) const { return Player && Player->HasState(stateName); }

    // startTime is a share from 0 to 1. Playing a state again replaces its earlier callback, unless the state loops and
    // the call passes no callback.
    void Play(const std::string& stateName, float crossFadeTime, float startTime, bool playPreviousAnimAfterFinished,
              Callback<void()> onAnimEndCallback = nullptr);
    void Stop();
    void DestroyManually();

    void Awake() override;

private:
    Ref<NamedState> mReturnsFrom, mReturnsTo;
};

class NamedAnimationEventReceiver : public NamedAnimationPlayer, public ClipEventReceiver {
public:
    std::vector<Ref<SkillEffectTriggerBase>> AnimationEventListeners;
    FIELDS_AND_BASE(NamedAnimationPlayer, AnimationEventListeners)

    void TriggerEffectStart(const std::string& effectConfigName);
    void TriggerEffectEnd(const std::string& effectConfigName);
    void TriggerEffectOnce(const std::string& effectConfigName);
    void OnSkillAnimationBegin();
    void OnSkillAnimationEnd();

    void PlaySkillAnimation(const std::string& stateName, float crossFadeTime, bool playPreviousAnimAfterFinished,
                            Callback<void()> onAnimEndCallback);

    void OnClipEvent(const std::string& function, const std::string& parameter) override;
};

class ShipAnimationPlayer : public NamedAnimationEventReceiver {};
class WeaponAnimationPlayer : public NamedAnimationEventReceiver {};

class ShipSkillAnimation : public ClipPlayer, public ClipEventReceiver {
public:
    std::vector<Ref<SkillEffectTriggerBase>> EventReceiverList;
    FIELDS_AND_BASE(ClipPlayer, EventReceiverList)

    void TriggerEffectStart(const std::string& effectConfigName);
    void TriggerEffectEnd(const std::string& effectConfigName);
    void TriggerEffectOnce(const std::string& effectConfigName);
    void SkillEffectFinish();

    void OnClipEvent(const std::string& function, const std::string& parameter) override;
};

struct ShipAnimationConfigItem {
    std::string name;
    std::shared_ptr<AnimationClip> AnimClip;
    FIELDS(name, AnimClip)
};

struct ShipAnimationCustomConfigItem {
    ShipAnimationConfigItem AnimItem;
    FIELDS(AnimItem)
};

// The animation clips of one ship, or of all ships in a size class.
struct ShipAnimationConfig : DataAsset {
    std::vector<ShipAnimationConfigItem> AnimItems;
    std::vector<ShipAnimationCustomConfigItem> ExtraAnims;
    FIELDS(AnimItems, ExtraAnims)
};
