/*
 * Plays clips by name through a NamedStatePlayer and passes clip events on to listeners that start
 * and end effects. Awake adds the valid clips as states. Play then looks up a state, fades to it
 * and can fade back to an earlier state when it ends. Clip events arrive as strings in
 * OnClipEvent, which picks a method that tells the listeners. NamedAnimationEventReceiver and
 * ShipSkillAnimation both work this way, but each has its own listener list and its own names for
 * events about the whole skill.
 */
#include "battle/ships/named_animation_player.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

namespace {

constexpr float kShortestFade = 0.01f, kFadeBackSeconds = 0.2f;

// A template, so that both receiver classes can share it. Names other than these three are
// ignored.
template <class Receiver>
void PassOnEffectEvent(Receiver& receiver, const std::string& function, const std::string& effectConfigName) {
    if (function == "TriggerEffectStart") receiver.TriggerEffectStart(effectConfigName);
    else if (function == "TriggerEffectEnd") receiver.TriggerEffectEnd(effectConfigName);
    else if (function == "TriggerEffectOnce") receiver.TriggerEffectOnce(effectConfigName);
}

// Skips null entries, so a listener that is gone doesn't keep the others from being told.
template <class Function, class... Args>
void TellAll(const std::vector<Ref<SkillEffectTriggerBase>>& listeners, Function function, const Args&... args) {
    for (SkillEffectTriggerBase* listener : listeners)
        if (listener) (listener->*function)(args...);
}

}  // namespace

// Player must be set by now, because AddAnimationClip drops clips without one and they aren't
// added later.
void NamedAnimationPlayer::Awake() {
    for (const auto& pair : NamedAnimationClipList)
        if (pair.IsValid) AddAnimationClip(pair.Name, pair.Clip);
}

void NamedAnimationPlayer::AddAnimationClip(const std::string& key, std::shared_ptr<AnimationClip> clip) {
    if (Player && !key.empty() && clip) Player->AddState(key, std::move(clip));
}

void NamedAnimationPlayer::Play(const std::string& stateName, float crossFadeTime, float startTime,
                                bool playPreviousAnimAfterFinished, Callback<void()> onAnimEndCallback) {
    NamedState* state = Player ? Player->FindState(stateName) : nullptr;
    if (!state) return onAnimEndCallback();

    // If this clip interrupts another temporary clip, such as a hit, return to the clip that played before both.
    Ref<NamedState> previous = Player->CurrentState();
    // For example, rocking plays, hit A starts, then hit B interrupts A. The current state is A,
    // which equals mReturnsFrom, so B returns to rocking and not to A.
    if (mReturnsTo && previous == mReturnsFrom) previous = mReturnsTo;
    // A looping state without a callback has nothing to do at an end, so it gets neither a way
    // back nor a new onEnd.
    const bool hasEnd = onAnimEndCallback || !state->IsLooping();
    mReturnsFrom = state;
    mReturnsTo = hasEnd && playPreviousAnimAfterFinished ? previous : nullptr;

    // Fades of 0.01 or less become 0, an immediate switch: 0.005 gives 0, while 0.2 stays 0.2.
    Player->CrossFade(*state, crossFadeTime > kShortestFade ? crossFadeTime : 0);
    state->SetNormalizedTime(startTime);
    if (!hasEnd) return;
    // The state to return to is captured by value, because a later Play overwrites mReturnsTo.
    state->onEnd = Guard(this, [this, onAnimEndCallback, back = mReturnsTo] {
        // Copied before the callback, which may destroy this component and with it the member.
        const Ref<NamedStatePlayer> player = Player;
        onAnimEndCallback();
        if (player && back) player->CrossFade(*back, kFadeBackSeconds);
    });
}

void NamedAnimationPlayer::Stop() {
    if (Player) Player->Stop();
}

void NamedAnimationPlayer::DestroyManually() {
    if (Player) Player->DestroyStates();
}

// Starts the clip from its beginning. The listeners hear of the end before the caller does, and
// also when the state is missing, because Play then calls back at once.
void NamedAnimationEventReceiver::PlaySkillAnimation(const std::string& stateName, float crossFadeTime,
                                                     bool playPreviousAnimAfterFinished,
                                                     Callback<void()> onAnimEndCallback) {
    Play(stateName, crossFadeTime, 0, playPreviousAnimAfterFinished, Guard(this, [this, onAnimEndCallback] {
             OnSkillAnimationEnd();
             onAnimEndCallback();
         }));
}

void NamedAnimationEventReceiver::TriggerEffectStart(const std::string& effectConfigName) {
    TellAll(AnimationEventListeners, &SkillEffectTriggerBase::TriggerEffectStart, effectConfigName);
}

void NamedAnimationEventReceiver::TriggerEffectEnd(const std::string& effectConfigName) {
    TellAll(AnimationEventListeners, &SkillEffectTriggerBase::TriggerEffectEnd, effectConfigName);
}

void NamedAnimationEventReceiver::TriggerEffectOnce(const std::string& effectConfigName) {
    TellAll(AnimationEventListeners, &SkillEffectTriggerBase::TriggerEffectOnce, effectConfigName);
}

void NamedAnimationEventReceiver::OnSkillAnimationBegin() {
    TellAll(AnimationEventListeners, &SkillEffectTriggerBase::OnSkillAnimationBegin);
}

void NamedAnimationEventReceiver::OnSkillAnimationEnd() {
    TellAll(AnimationEventListeners, &SkillEffectTriggerBase::OnSkillAnimationEnd);
}

// The two skill events don't use the parameter. For the others it is the name of the effect
// config.
void NamedAnimationEventReceiver::OnClipEvent(const std::string& function, const std::string& parameter) {
    if (function == "OnSkillAnimationBegin") OnSkillAnimationBegin();
    else if (function == "OnSkillAnimationEnd") OnSkillAnimationEnd();
    else PassOnEffectEvent(*this, function, parameter);
}

void ShipSkillAnimation::TriggerEffectStart(const std::string& effectConfigName) {
    TellAll(EventReceiverList, &SkillEffectTriggerBase::TriggerEffectStart, effectConfigName);
}

void ShipSkillAnimation::TriggerEffectEnd(const std::string& effectConfigName) {
    TellAll(EventReceiverList, &SkillEffectTriggerBase::TriggerEffectEnd, effectConfigName);
}

void ShipSkillAnimation::TriggerEffectOnce(const std::string& effectConfigName) {
    TellAll(EventReceiverList, &SkillEffectTriggerBase::TriggerEffectOnce, effectConfigName);
}

// Listeners have no method of this name, so they get OnSkillAnimationEnd, as they do from
// NamedAnimationEventReceiver.
void ShipSkillAnimation::SkillEffectFinish() {
    TellAll(EventReceiverList, &SkillEffectTriggerBase::OnSkillAnimationEnd);
}

// OnSkillAnimationBegin and OnSkillAnimationEnd aren't accepted as event names here. They reach
// PassOnEffectEvent, which ignores them.
void ShipSkillAnimation::OnClipEvent(const std::string& function, const std::string& parameter) {
    if (function == "SkillEffectFinish") SkillEffectFinish();
    else PassOnEffectEvent(*this, function, parameter);
}

GATHERED(TextTypes& types) {
    types.AddComponent<NamedAnimationPlayer>("NamedAnimationPlayer");
    types.AddComponent<NamedAnimationEventReceiver>("NamedAnimationEventReceiver");
    types.AddComponent<ShipAnimationPlayer>("ShipAnimationPlayer");
    types.AddComponent<WeaponAnimationPlayer>("WeaponAnimationPlayer");
    types.AddComponent<ShipSkillAnimation>("ShipSkillAnimation");
    types.AddRecord<ShipAnimationConfig>("ShipAnimationConfig");
}
