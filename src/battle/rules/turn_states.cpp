// A turn: one ship's action, with the passives before and after it.
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/records/battle_statistics.h"
#include "battle/rules/battle_state_controller.h"

using Moment = BattleOperaActionTriggerType;

namespace {

bool IsASideSunk() {
    return Battle().PlayerShipGroup()->IsAllShipsDead() || Battle().CurrentEnemyGroup()->IsAllShipsDead();
}

bool IsTimeUp() { return Battle().Timer().IsOutOfTime() || Battle().IsWaitingLogout(); }

std::optional<RoundEndReason> CheckTurnEnd(bool mayBeLeft) {
    using enum RoundEndReason;
    if (mayBeLeft && GamePlay().IsPlayerSurrendered()) return PlayerSurrendered;
    if (Battle().PlayerShipGroup()->IsAllShipsDead()) return AllPlayShipsDead;
    if (Battle().CurrentEnemyGroup()->IsAllShipsDead()) return AllEnemyShipsDead;
    if (mayBeLeft && GamePlay().IsOutOfTurnLimit()) return OutOfTurnLimit;
    if (mayBeLeft && IsTimeUp()) return Timeout;
    return std::nullopt;
}

// Who provokes it, or else one who taunts: the default skill is then selected.
ShipObject* FindForcedTarget(ShipObject& actor) {
    BattleSkillManager& skills = actor.SkillManager();
    const BattleBuff* provoke = actor.BuffManager().GetBuffWithTag(StateTagType::Provoke);
    ShipObject* provoker =
        provoke && provoke->BuffCater && provoke->BuffCater->IsAlive() ? provoke->BuffCater : nullptr;
    Ships taunting =
        Where(actor.RivalSide(), [](auto* ship) { return ship->IsAlive() && ship->HasStateTag(StateTagType::Taunt); });
    if (!provoker && taunting.empty()) return nullptr;

    skills.SetCurrentSkill(skills.DefaultSkill(), true);
    if (skills.IsPossibleTarget(provoker)) return provoker;
    std::erase_if(taunting, [&](auto* ship) { return !skills.IsPossibleTarget(ship); });
    if (!std::ranges::all_of(taunting, &ShipObject::IsInvisible))
        std::erase_if(taunting, std::mem_fn(&ShipObject::IsInvisible));
    if (!taunting.empty()) return taunting[RandomIndex(taunting)];
    skills.SetCurrentSkill(nullptr);
    return nullptr;
}

// Listens for the target of the acting ship, for as long as it stands.
struct TargetChoice : Tracked {
    explicit TargetChoice(ShipObject& actor) : actor(actor) {
        Hub().OnShipClickedListener.Append(this, [](ShipObject* ship) {
            Hub().OnSelectActionTarget(ship);
            if (const auto& statistics = Battle().Info().Statistics)
                statistics->BattleStatisticsInfoInfo().IsAlwaysAutoPlay = false;
        });
        Hub().OnCurrentActingShipSelectedTargetListener.Append(this, &TargetChoice::OnSelectedTargetShip);
        GamePlay().OnToggleAutoPlayListener.Append(this, &TargetChoice::TryAutoPlay);
    }

    void OnSelectedTargetShip(ShipObject* ship) {
        if (skill || !actor.SkillManager().IsPossibleTarget(ship)) return;  // a tap does not undo a forced choice
        skill = actor.SkillManager().CurrentSelectedSkill();
        GamePlay().CurrentSelectedActionTarget = ship;
        // TODO(HotfixThinkingAnalyticsHelper): TrackTutorialPlayerTargetShip(ship).
    }

    void TryAutoPlay() {
        if (!skill && (GamePlay().AutoPlayEnabled() || !actor.IsPlayerSide()))
            hasNone = !actor.AutoSelectSkillAndTarget();
    }

    ShipObject& actor;
    BattleSkillData* skill = nullptr;  // once it has a target
    bool hasNone = false;
};

}  // namespace

Task<RoundEndReason> BattleStateController::RoundTurnBattle() {
    mState = BattleStateEnum::RoundTurnBattle;
    for (;;) {
        GamePlay().UpdateToNextTurn();
        Hub().OnBattleTurnBegin();
        co_await Opera(Moment::TurnBegin);

        ShipObject* actor = IsASideSunk() ? nullptr : GamePlay().ChooseNextActShip();
        try {
            if (actor) co_await PlayTurn(*actor);
        } catch (const std::exception& error) {
            LogError("Turn {}: {}", Battle().CurrentTotalTurnCount(), error.what());
        }
        co_await TurnEnd(actor);

        // The tutorial's battle is only left while a target is being chosen.
        if (const auto reason = CheckTurnEnd(!Battle().Info().IsTutorialMode() || mWasChoiceLeft)) {
            if (reason != RoundEndReason::AllEnemyShipsDead) Hub().OnBattleWillEnd();
            co_return *reason;
        }
    }
}

Task<> BattleStateController::PlayTurn(ShipObject& actor) {
    actor.OnShipTurnBegin();
    Hub().OnBattleTurnShipChosen();
    actor.SetActionValue(0);
    Batch opera;
    PlayOpera(actor.IsPlayerSide() ? Moment::BeforePlayerAction : Moment::BeforeEnemyAction, opera.Join());
    co_await Seconds(0.3f);
    co_await opera.Ended();

    co_await TriggerEffectBeforeAct(actor);
    if (actor.IsAlive()) {
        if (IsASideSunk()) co_return;
        const Choice choice = co_await SelectTargetAndSkill(actor);
        GamePlay().HideSkillPossibleTargetsHint();
        mWasChoiceLeft = choice == Choice::LeaveBattle;
        if (mWasChoiceLeft) co_return;
        if (choice == Choice::Made) co_await UseShipSkill(actor);
    }
    co_await TriggerEffectAfterAct(actor);
}

Task<> BattleStateController::TriggerEffectBeforeAct(ShipObject& actor) {
    Batch passives;
    TriggerOnAll(GamePlay().AllShipsOnBattleField(), Timing::PassiveTriggerOnTurnBegin, {}, &passives);
    if (passives.IsRunning()) co_await passives.Ended();
    actor.Trigger(Timing::PassiveTriggerOnSelfTurnBegin, {}, &passives);
    TriggerOnAll(Without(actor.OwnSide(), &actor), Timing::PassiveTriggerOnTeammateTurnBegin, {.sourceShip = &actor},
                 &passives);
    TriggerOnAll(actor.RivalSide(), Timing::PassiveTriggerOnEnemyTurnBegin, {}, &passives);
    if (passives.IsRunning()) co_await passives.Ended();
    co_await NextFrame();
}

Task<BattleStateController::Choice> BattleStateController::SelectTargetAndSkill(ShipObject& actor) {
    Hub().OnCurrentSelectedShipWillAction();
    if (actor.IsPlayerSide() && Stage().HasOperaAction(Moment::PlayerSelectSkillAndTarget)) {
        Battle().ResetBattleConfig();
        PlayOpera(Moment::PlayerSelectSkillAndTarget);
    }
    if (!actor.TryActionCheck()) co_return Choice::None;

    TargetChoice choice(actor);
    if (ShipObject* forced = FindForcedTarget(actor)) Hub().OnSelectActionTarget(forced);
    choice.TryAutoPlay();
    if (!choice.skill && !choice.hasNone) {
        actor.SkillManager().SetCurrentSkill(actor.SkillManager().DefaultSkill());
        GamePlay().SetSkillPanelVisibility(true);
    }
    if (!actor.IsPlayerSide() && Battle().Info().IsTutorialMode()) PlayOpera(Moment::PlayerSelectSkillAndTarget);

    bool leaves = false;
    do {
        co_await NextFrame();
        leaves = GamePlay().IsPlayerSurrendered() || IsTimeUp();
        if (!actor.IsAlive() || IsASideSunk()) choice.hasNone = true;  // by a passive that nobody has waited for
    } while (!leaves && !choice.skill && !choice.hasNone);
    GamePlay().SetSkillPanelVisibility(false);
    if (leaves || choice.hasNone) co_return leaves ? Choice::LeaveBattle : Choice::None;
    actor.SkillManager().SetCurrentSkill(choice.skill);
    co_return Choice::Made;
}

Task<> BattleStateController::UseShipSkill(ShipObject& actor) {
    BattleSkillData& skill = *actor.SkillManager().CurrentSelectedSkill();
    SharedResult result;
    if (actor.TryTriggerTrueChaos()) {
        skill.ChangeCd(100);
    } else if (!actor.TryTriggerChaos()) {
        if (skill.HasCloseup()) co_await WaitFor([&](auto done) { Stage().TriggerSkillCloseup(actor, skill, done); });
        Hub().OnShipUseSkill(&actor, &skill, true);
        result = co_await WaitFor<SharedResult>([&](auto done) {
            skill.UseSkill({}, done);
            actor.SkillManager().SetCurrentSkill(nullptr);
        });
        // TODO(HotfixThinkingAnalyticsHelper): TrackTutorialBattleDamage(result).
    }
    co_await NextFrame();  // the passives of the skill's end come first

    Batch passives;
    if (result)
        for (const auto& [ship, taken] : result->AttackResults.PerTargetDamage) {
            ship->Trigger(Timing::PassiveTriggerOnTakenSkillDamage, {result, &taken}, &passives);
            TriggerOnAll(ship->OwnSide(), Timing::PassiveTriggerOnAllyTakenSkillDamage, {result, &taken}, &passives);
        }
    if (passives.IsRunning()) co_await passives.Ended();
    co_await Seconds(0.5f);
}

Task<> BattleStateController::TriggerEffectAfterAct(ShipObject& actor) {
    Hub().OnCurrentActingShipActionFinished();
    co_await GamePlay().TriggerPendingSkills();
    GamePlay().TriggerPendingRevive();

    Batch passives;
    actor.Trigger(Timing::PassiveTriggerOnSelfTurnEnd, {}, &passives);
    TriggerOnAll(Without(actor.OwnSide(), &actor), Timing::PassiveTriggerOnTeammateTurnEnd, {}, &passives);
    TriggerOnAll(actor.RivalSide(), Timing::PassiveTriggerOnEnemyTurnEnd, {}, &passives);
    if (passives.IsRunning()) co_await passives.Ended();
    TriggerOnAll(GamePlay().AllShipsOnBattleField(), Timing::PassiveTriggerOnTurnEnd, {}, &passives);
    if (passives.IsRunning()) co_await passives.Ended();
    co_await NextFrame();
}

Task<> BattleStateController::TurnEnd(Ref<ShipObject> actor) {
    Stage().EndCurrentAttackCameraClip();
    if (actor) actor->UpdateOnTurnEnd();
    GamePlay().ClearAllHiddenBuffAndReleaseGC();
    Hub().OnBattleTurnEnd();
    const bool isTutorial = Battle().Info().IsTutorialMode() && actor && !mWasChoiceLeft;
    if (isTutorial && Stage().HasOperaAction(Moment::TurnEnd)) co_await Opera(Moment::TurnEnd);
    else co_await Seconds(isTutorial ? 0.5f : 1);
}
