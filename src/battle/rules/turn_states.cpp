// A turn: one ship's action, with the passives before and after it. Its states are children of RoundTurnBattle.
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/records/battle_statistics.h"
#include "battle/rules/battle_recorder.h"
#include "battle/rules/battle_state_controller.h"
#include "services/analytics/lobby_events.h"

// A turn runs TurnInit, TurnBegin, ChooseActor, TriggerEffectBeforeAct, SelectTargetAndSkill,
// UseShipSkill, TriggerEffectAfterAct and TurnEnd, then starts again at TurnBegin. The Tutorial
// values stand in for four of these steps; the other steps are shared, and their states pick the
// following one with ByMode. The names of the values serve as state ids, so renaming one changes
// its id.
ENUM(TurnState, TurnInit, TurnBegin, ChooseActor, TriggerEffectBeforeAct, SelectTargetAndSkill, UseShipSkill,
     TriggerEffectAfterAct, TurnEnd, TutorialTurnBegin, TutorialChooseActor, TutorialSelectTargetAndSkill,
     TutorialTurnEnd)

namespace {

// Owns what the child states share: the actor and the way out of the turn loop. TurnEnd pops back
// to this state and raises ON_TURN_END, which OnRoundBattleFinished turns into the end of the
// round.
class RoundTurnBattle : public BattleStateBase {
public:
    RoundTurnBattle();

    // The ship that acts in this turn, or null if there is none.
    ShipObject* actor = nullptr;

private:
    // The id is separate from the class, so one class can serve two states: TurnBegin is built as
    // both TurnBegin and TutorialTurnBegin.
    template <class TState>
    void BuildChildState(TurnState state) {
        AddChildState<TState>(*this, state);
    }

    void OnEnter() override { EnterChildState(EnumName(TurnState::TurnInit)); }

    // The change to RoundEnd is requested before ON_ROUND_END is raised, so the reason is sent
    // after this state has asked to be left.
    void OnRoundBattleFinished(const BattleRoundEndEvent& why) {
        ChangeToOtherState(BattleStateEnum::RoundEnd);
        Battle().StateController()->TriggerEvent(BattleStateEvent::ON_ROUND_END, why);
    }
};

// Base of the steps of a turn. Entering a state starts Play(), and the value it returns decides
// the next state, so a derived class describes its step as one coroutine. The objects are built
// once and entered again each turn; fields must be reset in Play().
class TurnBattleStateBase : public BattleStateBase {
protected:
    using Next = std::optional<TurnState>;  // next state; empty to stay in this one, or if the wave has ended
    virtual Task<Next> Play() = 0;

    // Takes the enum and hides the base method, which wants the state's name.
    void ChangeToOtherState(TurnState state) {
        BattleStateBase::ChangeToOtherState(EnumName(state));
        if (HotfixThinkingAnalyticsHelper::IsTutorialBattleTracked())
            HotfixThinkingAnalyticsHelper::TrackTutorialBattleState(
                fmt::format("turn_state_id={}_to_{}", StateId(), EnumName(state)));
    }
    void ExitToParent() { Parent()->PopState(); }

    // The cast holds because these states are built only as children of RoundTurnBattle.
    RoundTurnBattle& Turns() const { return static_cast<RoundTurnBattle&>(*Parent()); }
    // Needs a chosen actor. That is so from ChooseActor's choice until the next TurnBegin, except
    // in a TurnEnd reached without an actor, which must test Turns().actor first.
    ShipObject& Actor() const { return *Turns().actor; }

    static TurnState ByMode(TurnState ordinary, TurnState tutorial) {
        return Battle().Info().IsTutorialMode() ? tutorial : ordinary;
    }
    static bool IsASideSunk() {
        return Battle().PlayerShipGroup()->IsAllShipsDead() || Battle().CurrentEnemyGroup()->IsAllShipsDead();
    }
    // Waiting for logout counts as running out of time, so both end the wave with IsTimeout.
    static bool IsTimeUp() { return Battle().Timer().IsOutOfTime() || Battle().IsWaitingLogout(); }

private:
    // Does not wait: Play() can last many frames, while OnEnter has to return to the state
    // machine.
    void OnEnter() override { PlayAndGoOn(); }

    // If a faulty row makes a skill fail, only the turn is lost, not the battle.
    Task<> PlayAndGoOn() {
        // Stays at TurnEnd if Play() throws, so the turn is still closed and the end conditions
        // are still checked.
        Next next = TurnState::TurnEnd;
        try {
            next = co_await Play();
        } catch (const std::exception& error) {
            LogError("Turn {}: {}", Battle().CurrentTotalTurnCount(), error.what());
        }
        // Play() may have been suspended while something else left this state. Without the
        // IsActive() test, its late result would pull the machine out of a newer state.
        if (next && IsActive()) ChangeToOtherState(*next);
    }
};

class TurnInit : public TurnBattleStateBase {
    Task<Next> Play() override { co_return ByMode(TurnState::TurnBegin, TurnState::TutorialTurnBegin); }
};

class TurnBegin : public TurnBattleStateBase {
    Task<Next> Play() override {
        // Cleared before anything else, so that no listener or opera of the new turn sees the ship
        // of the last one, and ChooseActor can end the turn by leaving it null.
        Turns().actor = nullptr;
        GamePlay().UpdateToNextTurn();
        Hub().OnBattleTurnBegin();
        co_await Opera(Moment::TurnBegin);
        co_return ByMode(TurnState::ChooseActor, TurnState::TutorialChooseActor);
    }
};

class ChooseActor : public TurnBattleStateBase {
    static constexpr float WAIT_TIME = 0.3f;

    Task<Next> Play() override {
        // With a side sunk the actor stays null as TurnBegin left it. The turn then goes straight
        // to TurnEnd, which finds the reason for the wave's end.
        if (!IsASideSunk()) Turns().actor = GamePlay().ChooseNextActShip();
        if (!Turns().actor) co_return TurnState::TurnEnd;
        BattleRecorder::OnChooseActor();
        Actor().OnShipTurnBegin();
        Hub().OnBattleTurnShipChosen();
        // Zeroed after the recorder, OnShipTurnBegin and the listeners have been called, so they
        // run with the old value in place.
        Actor().SetActionValue(0);
        Batch opera;
        // The opera and the wait run side by side, so the pause is the longer of the two: an opera
        // of 2 s gives 2 s, one of 0.1 s gives 0.3 s.
        PlayOpera(Actor().IsPlayerSide() ? Moment::BeforePlayerAction : Moment::BeforeEnemyAction, opera.Join());
        co_await Seconds(WAIT_TIME);
        co_await opera.Ended();
        co_return TurnState::TriggerEffectBeforeAct;
    }
};

// Runs the passives in two rounds: first those for any turn's beginning on all ships, then those
// that depend on whose turn it is. The second round starts only when the first has ended, so it
// works on the first round's results.
class TriggerEffectBeforeAct : public TurnBattleStateBase {
    Task<Next> Play() override {
        ShipObject& actor = Actor();
        Batch passives;
        TriggerPassiveForTurnBegin(passives);
        co_await passives.Ended();
        actor.Trigger(Timing::PassiveTriggerOnSelfTurnBegin, {}, &passives);
        // The actor is left out because it has just had its own timing; otherwise it would also
        // count as its own teammate.
        TriggerOnAll(Without(actor.OwnSide(), &actor), Timing::PassiveTriggerOnTeammateTurnBegin,
                     {.sourceShip = &actor}, &passives);
        TriggerOnAll(actor.RivalSide(), Timing::PassiveTriggerOnEnemyTurnBegin, {}, &passives);
        co_await passives.Ended();
        co_await NextFrame();
        // The passives may have sunk the actor. It then loses its action, but the passives and
        // pending revives after the act still run.
        if (!actor.IsAlive()) co_return TurnState::TriggerEffectAfterAct;
        co_return ByMode(TurnState::SelectTargetAndSkill, TurnState::TutorialSelectTargetAndSkill);
    }

    static void TriggerPassiveForTurnBegin(Batch& passives) {
        TriggerOnAll(GamePlay().AllShipsOnBattleField(), Timing::PassiveTriggerOnTurnBegin, {}, &passives);
    }
};

// Play() only prepares the choice and returns no next state; OnUpdate then waits for the outcome.
// A choice comes from a forced target, auto-play or a tap, and each of them must end in
// OnSelectedTargetShip, the only place that sets mSkill.
class SelectTargetAndSkill : public TurnBattleStateBase {
protected:
    Task<Next> Play() override {
        if (IsASideSunk()) co_return TurnState::TurnEnd;
        Hub().OnCurrentSelectedShipWillAction();
        // The step is started without waiting for it, so the player can choose while it plays.
        if (auto* step = Actor().IsPlayerSide() ? Stage().FindBattleOperaActionConfig(kChoiceMoment) : nullptr) {
            Battle().ResetBattleConfig();
            Stage().ExecuteOperaAction(*step, nullptr);
        }
        // Left over from the last turn otherwise, and OnUpdate would then take the old skill or
        // the old failure as this turn's outcome.
        mSkill = nullptr;
        mHasNoChoice = false;
        RegisterEvent();
        if (!Actor().TryActionCheck()) co_return TurnState::TriggerEffectAfterAct;

        // FindForcedTarget has already selected the default skill, so OnSelectedTargetShip can
        // pair it with this target.
        if (ShipObject* forced = FindForcedTarget()) Hub().OnSelectActionTarget(forced);
        TryAutoPlay();
        // Reached without a choice only when the player has to make one. The default skill is
        // selected as a start, and the panel lets the player change it.
        if (!mSkill && !mHasNoChoice) {
            BattleSkillManager& skills = Actor().SkillManager();
            skills.SetCurrentSkill(nullptr);
            skills.SetCurrentSkill(skills.DefaultSkill());
            GamePlay().SetSkillPanelVisibility(true);
        }
        co_return std::nullopt;
    }

    static constexpr Moment kChoiceMoment = Moment::PlayerSelectSkillAndTarget;

private:
    // Leaving comes first, then a lost action, then the chosen skill. If time runs out in the
    // frame in which a target was selected, the turn ends and the skill is not used.
    void OnUpdate(float) override {
        const bool leaves = GamePlay().IsPlayerSurrendered() || IsTimeUp();
        const bool losesAction = mHasNoChoice || !Actor().IsAlive() || IsASideSunk();
        if (!leaves && !losesAction && !mSkill) return;
        GamePlay().SetSkillPanelVisibility(false);
        if (leaves || losesAction)
            return ChangeToOtherState(leaves ? TurnState::TurnEnd : TurnState::TriggerEffectAfterAct);
        // UseShipSkill reads the skill from the manager. Setting it again restores the one that
        // the target was checked against, should the selection have changed since.
        Actor().SkillManager().SetCurrentSkill(mSkill);
        ChangeToOtherState(TurnState::UseShipSkill);
    }

    // Runs on every way out of the state. The object lives on between turns, so listeners left
    // here would react to taps in other states and be appended again next turn.
    void OnExit() override {
        GamePlay().HideSkillPossibleTargetsHint();
        UnregisterEvent();
    }

    void RegisterEvent() {
        Hub().OnShipClickedListener.Append(this, &SelectTargetAndSkill::OnShipClicked);
        Hub().OnCurrentActingShipSelectedTargetListener.Append(this, &SelectTargetAndSkill::OnSelectedTargetShip);
        // Lets auto-play take over at once when it is switched on in the middle of a choice.
        GamePlay().OnToggleAutoPlayListener.Append(this, &SelectTargetAndSkill::TryAutoPlay);
    }

    void UnregisterEvent() {
        Hub().OnShipClickedListener.Remove(this);
        Hub().OnCurrentActingShipSelectedTargetListener.Remove(this);
        GamePlay().OnToggleAutoPlayListener.Remove(this);
    }

    // A tap shows that the player steers by hand, so the battle no longer counts as always
    // auto-played. Battles without statistics skip this.
    void OnShipClicked(ShipObject* ship) {
        Hub().OnSelectActionTarget(ship);
        if (const auto& statistics = Battle().Info().Statistics)
            statistics->BattleStatisticsInfoInfo().IsAlwaysAutoPlay = false;
    }

    void OnSelectedTargetShip(ShipObject* ship) {
        if (mSkill || !Actor().SkillManager().IsPossibleTarget(ship)) return;  // ignores taps once a target is selected
        mSkill = Actor().SkillManager().CurrentSelectedSkill();
        GamePlay().CurrentSelectedActionTarget = ship;
        HotfixThinkingAnalyticsHelper::TrackTutorialPlayerTargetShip(ship);
    }

    // Chooses for enemy ships always, and for player ships while auto-play is on. A failed
    // selection sets mHasNoChoice, so the ship loses its action instead of waiting forever. Does
    // nothing once a target is selected.
    void TryAutoPlay() {
        if (!mSkill && (GamePlay().AutoPlayEnabled() || !Actor().IsPlayerSide()))
            mHasNoChoice = !Actor().AutoSelectSkillAndTarget();
    }

    // Returns the enemy that the acting ship must attack, or null. An enemy that provokes this ship comes before
    // enemies that taunt all ships. Selects the default skill for the attack.
    ShipObject* FindForcedTarget() const {
        BattleSkillManager& skills = Actor().SkillManager();
        const BattleBuff* provoke = Actor().BuffManager().GetBuffWithTag(StateTagType::Provoke);
        // A provoke buff whose caster is missing or sunk forces nothing.
        ShipObject* provoker =
            provoke && provoke->BuffCater && provoke->BuffCater->IsAlive() ? provoke->BuffCater : nullptr;
        Ships taunting = Where(Actor().RivalSide(),
                               [](auto* ship) { return ship->IsAlive() && ship->HasStateTag(StateTagType::Taunt); });
        if (!provoker && taunting.empty()) return nullptr;

        // Deselect first, because selecting the same skill again has no effect.
        skills.SetCurrentSkill(nullptr);
        skills.SetCurrentSkill(skills.DefaultSkill(), true);
        // A provoker that the default skill cannot reach is passed over, and the taunting enemies
        // are tried next.
        if (skills.IsPossibleTarget(provoker)) return provoker;
        std::erase_if(taunting, [&](auto* ship) { return !skills.IsPossibleTarget(ship); });
        // Invisible ships are dropped only if a visible one remains. With A visible and B
        // invisible, A is the target; with both invisible, either may be drawn.
        if (!std::ranges::all_of(taunting, &ShipObject::IsInvisible))
            std::erase_if(taunting, std::mem_fn(&ShipObject::IsInvisible));
        if (!taunting.empty()) return taunting[RandomIndex(taunting)];
        // Nobody can be forced, so the selection made for the test is undone before the free
        // choice.
        skills.SetCurrentSkill(nullptr);
        return nullptr;
    }

    BattleSkillData* mSkill = nullptr;  // the selected skill; null until its target is selected
    bool mHasNoChoice = false;
};

// Adds the choice opera for enemy turns. The base class plays it only for player ships, so it
// never runs twice in one turn.
class TutorialSelectTargetAndSkill : public SelectTargetAndSkill {
    Task<Next> Play() override {
        const Next next = co_await SelectTargetAndSkill::Play();
        if (!Actor().IsPlayerSide()) PlayOpera(kChoiceMoment);
        co_return next;
    }
};

class UseShipSkill : public TurnBattleStateBase {
    Task<Next> Play() override {
        ShipObject& actor = Actor();
        // Held by reference because UseSkill clears the manager's selection as soon as the skill
        // has started. OnUpdate has set the selection before entering this state.
        BattleSkillData& skill = *actor.SkillManager().CurrentSelectedSkill();
        SharedResult result;
        // Ordinary chaos is tried only if true chaos did not trigger. Either one replaces the
        // skill and leaves result null; true chaos also changes the skill's cooldown.
        if (actor.TryTriggerTrueChaos()) {
            skill.ChangeCd(100);
        } else if (!actor.TryTriggerChaos()) {
            if (skill.HasCloseup())
                co_await WaitFor([&](auto done) { Stage().TriggerSkillCloseup(actor, skill, done); });
            result = co_await WaitFor<SharedResult>([&](auto done) { UseSkill(skill, done); });
            HotfixThinkingAnalyticsHelper::TrackTutorialBattleDamage(result.get());
        }
        co_await NextFrame();  // lets the passives for the end of the skill run first

        Batch passives;
        // Each target hit triggers its own passives and then those of its whole side, itself
        // included. If two ships of a side of three are hit, each of the three gets the ally
        // timing twice.
        if (result)
            for (const auto& [ship, taken] : result->AttackResults.PerTargetDamage) {
                const PassiveMoment moment{result, &taken};
                ship->Trigger(Timing::PassiveTriggerOnTakenSkillDamage, moment, &passives);
                TriggerOnAll(ship->OwnSide(), Timing::PassiveTriggerOnAllyTakenSkillDamage, moment, &passives);
            }
        co_await passives.Ended();
        co_await Seconds(0.5f);
        co_return TurnState::TriggerEffectAfterAct;
    }

    // Starts the skill and returns; onSkillComplete delivers the result, for which Play() waits.
    void UseSkill(BattleSkillData& skill, Callback<void(SharedResult)> onSkillComplete) {
        Hub().OnShipUseSkill(&Actor(), &skill, true);
        skill.UseSkill({}, std::move(onSkillComplete));
        Actor().SkillManager().SetCurrentSkill(nullptr);
    }
};

// Reached after a skill and also when the actor lost its action or sank, so turn-end passives do
// not depend on the ship having acted.
class TriggerEffectAfterAct : public TurnBattleStateBase {
    Task<Next> Play() override {
        ShipObject& actor = Actor();
        Hub().OnCurrentActingShipActionFinished();
        // Pending skills finish before pending revives, and both come before the turn-end
        // passives, which therefore see their effects.
        co_await GamePlay().TriggerPendingSkills();
        GamePlay().TriggerPendingRevive();

        Batch passives;
        actor.Trigger(Timing::PassiveTriggerOnSelfTurnEnd, {}, &passives);
        TriggerOnAll(Without(actor.OwnSide(), &actor), Timing::PassiveTriggerOnTeammateTurnEnd, {}, &passives);
        TriggerOnAll(actor.RivalSide(), Timing::PassiveTriggerOnEnemyTurnEnd, {}, &passives);
        co_await passives.Ended();
        // The reverse of the order before the act: passives tied to the actor come first, those
        // for all ships last.
        TriggerOnAll(GamePlay().AllShipsOnBattleField(), Timing::PassiveTriggerOnTurnEnd, {}, &passives);
        co_await passives.Ended();
        co_await NextFrame();
        co_return ByMode(TurnState::TurnEnd, TurnState::TutorialTurnEnd);
    }
};

// Closes the turn, then starts the next one or ends the wave. A Reason points to the flag of
// BattleRoundEndEvent to set; null means that the battle goes on.
class TurnEnd : public TurnBattleStateBase {
protected:
    using Reason = bool BattleRoundEndEvent::*;

    void EndTurn() {
        // Errors are logged here so that a failure in the clean-up cannot keep the recorder from
        // closing the turn below.
        RunAndLogErrors([this] {
            Stage().EndCurrentAttackCameraClip();
            if (Turns().actor) Actor().UpdateOnTurnEnd();
            GamePlay().ClearAllHiddenBuffAndReleaseGC();
            Hub().OnBattleTurnEnd();
        });
        BattleRecorder::TurnEnd();
    }

    // Returns the reason for the wave's end if a side has lost all its ships, otherwise null.
    static Reason FindSunkSide() {
        // The player's side is checked first, so if both sides sink in one turn the wave counts as
        // the player's loss of all ships.
        if (Battle().PlayerShipGroup()->IsAllShipsDead()) return &BattleRoundEndEvent::IsAllPlayShipsDead;
        return Battle().CurrentEnemyGroup()->IsAllShipsDead() ? &BattleRoundEndEvent::IsAllEnemyShipsDead : nullptr;
    }

    // With a reason, the state has already been left when this returns; the empty result keeps
    // PlayAndGoOn from changing the state again.
    Next GoOnUnless(Reason reason) {
        if (!reason) return ByMode(TurnState::TurnBegin, TurnState::TutorialTurnBegin);
        CurrentBattleRoundEnd(reason);
        return std::nullopt;
    }

private:
    Task<Next> Play() override {
        EndTurn();
        co_await Seconds(1);
        co_return GoOnUnless(CheckTurnEnd());
    }

    // The first match wins. If the last enemy sinks on the turn that reaches the limit, the reason
    // is the sunk side and not the limit.
    static Reason CheckTurnEnd() {
        if (GamePlay().IsPlayerSurrendered()) return &BattleRoundEndEvent::IsPlayerSurrendered;
        if (const Reason sunk = FindSunkSide()) return sunk;
        if (GamePlay().IsOutOfTurnLimit()) return &BattleRoundEndEvent::IsOutOfTurnLimit;
        return IsTimeUp() ? &BattleRoundEndEvent::IsTimeout : nullptr;
    }

    void CurrentBattleRoundEnd(Reason reason) {
        // Leaves the child state first, so the parent handles ON_TURN_END without a turn state
        // still active.
        ExitToParent();
        BattleRoundEndEvent why;
        why.*reason = true;
        if (why.IsLost()) Hub().OnBattleWillEnd();
        Parent()->TriggerEvent(EnumName(BattleStateEvent::ON_TURN_END), why);
    }
};

// The end of a turn in the tutorial, which ignores surrender and the time limit.
class TutorialTurnEnd : public TurnEnd {
    Task<Next> Play() override {
        EndTurn();
        // A configured step replaces the half-second pause and is waited for, so the next turn
        // cannot start during it.
        if (auto* step = Stage().FindBattleOperaActionConfig(Moment::TurnEnd))
            co_await WaitFor([&](auto done) { Stage().ExecuteOperaAction(*step, done); });
        else co_await Seconds(0.5f);
        co_return CheckTutorialTurnEnd();
    }

    // The turn limit is not checked either: only a sunk side ends the wave here.
    Next CheckTutorialTurnEnd() { return GoOnUnless(FindSunkSide()); }
};

// The tutorial states are added to the ordinary ones, not put in their place, because the tutorial
// also passes through the shared states and can reach TurnEnd directly.
RoundTurnBattle::RoundTurnBattle() {
    if (Battle().Info().IsTutorialMode()) {
        BuildChildState<TurnBegin>(TurnState::TutorialTurnBegin);
        BuildChildState<ChooseActor>(TurnState::TutorialChooseActor);
        BuildChildState<TutorialSelectTargetAndSkill>(TurnState::TutorialSelectTargetAndSkill);
        BuildChildState<TutorialTurnEnd>(TurnState::TutorialTurnEnd);
    }
    BuildChildState<TurnInit>(TurnState::TurnInit);
    BuildChildState<TurnBegin>(TurnState::TurnBegin);
    BuildChildState<ChooseActor>(TurnState::ChooseActor);
    BuildChildState<TriggerEffectBeforeAct>(TurnState::TriggerEffectBeforeAct);
    BuildChildState<SelectTargetAndSkill>(TurnState::SelectTargetAndSkill);
    BuildChildState<UseShipSkill>(TurnState::UseShipSkill);
    BuildChildState<TriggerEffectAfterAct>(TurnState::TriggerEffectAfterAct);
    BuildChildState<TurnEnd>(TurnState::TurnEnd);
    SetEvent<BattleRoundEndEvent>(EnumName(BattleStateEvent::ON_TURN_END),
                                  Guard(this, &RoundTurnBattle::OnRoundBattleFinished));
}

}  // namespace

void BattleStateController::BuildTurnStates() { SetBuildState<RoundTurnBattle>(BattleStateEnum::RoundTurnBattle); }
