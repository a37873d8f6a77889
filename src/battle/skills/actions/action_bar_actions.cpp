// Actions that fill, empty or steal action bars.
#include "battle/skills/actions/skill_action_base.h"

namespace {

constexpr const char* kBarRose = "LOC_BATTLELOG_ACTIONBAR_INCREASE";
constexpr const char* kBarFell = "LOC_BATTLELOG_ACTIONBAR_DECREASE";
constexpr const char* kBarHeld = "LOC_BATTLELOG_ACTIONBAR_DECREASE_FAILED";

// Gives the neutral factor 1 when there is no owner, as for skills of maze modules, so callers can
// multiply by it without a null check of their own.
float BarEnhanceOf(const ShipObject* ship) { return ship ? ship->GetShipAttribute(Attr::ACTION_BAR_ENHANCE) : 1; }

void ShowBarGain(ShipObject* ship) {
    ship->View().SpawnCommonEffect(CommonEffectType::INCREASE_ACTION);
    ship->Hint(kBarRose, kGoodHint);
}

void ShowBarLoss(ShipObject* ship) {
    ship->View().SpawnCommonEffect(CommonEffectType::DECREASE_ACTION);
    ship->Hint(kBarFell, kBadHint);
}

// Each rival's passive gets the same shared result, so the gain is written again just before each
// trigger. ActionBarGainOfTrigger reads it from there when a passive repeats the gain.
void TellRivalsOfGain(ActionRun& run, ShipObject* ship, float gain) {
    for (ShipObject* rival : Living(ship->RivalSide())) {
        run.result.AddActionBarValue = gain;
        run.Trigger(rival, Timing::PassiveTriggerOnRivalActionBarByAdd);
    }
}

// Puts only the losing ship into the result. The size of the loss is not touched here, so a caller
// that wants passives to see it must write ReducedActionBarValue first.
void TellRivalsOfLoss(ActionRun& run, ShipObject* ship) {
    for (ShipObject* rival : Living(ship->RivalSide())) {
        run.result.ReduceActionBarInEnemy = ship;
        run.Trigger(rival, Timing::PassiveTriggerOnRivalActionBarByReduce);
    }
}

// Rolls whether the ship resists the change of its action bar. Returns false if it does.
bool BarChangeLands(ActionRun& run, ShipObject* ship, float share, bool mustHit = false) {
    // The receive check stands first, so it runs even when mustHit makes its outcome irrelevant.
    // Swapping the two operands would skip it for such actions.
    if (ship->CalculateBuffReceive(run.host, share > kTiny) || mustHit) return true;
    Hub().OnShipAddBattleBuffFailed(ship, share < -kTiny, false);
    return false;
}

// Shows a hint as a side effect, so it belongs behind the other checks of a condition: asked too
// early, it would announce a held bar on a ship that the action does not touch.
bool HoldsItsBar(ShipObject* ship) {
    if (!ship->HasStateTag(StateTagType::IgnoreDecreaseAction)) return false;
    ship->Hint(kBarHeld, kGoodHint);
    return true;
}

void SkillActionChangeActionBar(ActionRun& run) {
    // The multiplier scales the configured share: 0.15 with a multiplier of 2 gives 0.3. The sign
    // decides the direction, above 0 for a gain and below 0 for a loss.
    const float share = run.row.float_param1 * run.use.MultipleValue;
    const bool ofCurrent = run.row.int_param1 > 0, hostOnly = run.row.int_param4 > 0, mustHit = run.row.bool_param2;
    // Taken from the skill's owner, not from the ship whose bar changes, and therefore read once
    // for all receivers.
    const float enhance = BarEnhanceOf(run.host);
    for (ShipObject* ship : run.Receivers(hostOnly)) {
        if (run.IsWeak(ship, run.row.bool_param1)) continue;
        // An action on the owner alone skips the death check, the protecting tag and the
        // resistance roll below. For other ships, mustHit overrides the tag, and a gain is never
        // stopped by it.
        if (!hostOnly && (IsDead(ship) || (share < 0 && !mustHit && HoldsItsBar(ship)))) continue;
        if (!hostOnly && !BarChangeLands(run, ship, share, mustHit)) continue;

        const float change = ship->ChangeActionBar(share, ofCurrent, enhance);
        if (std::abs(share) <= kTiny) continue;
        // Both fields get the same signed number, and they get it before the first trigger,
        // because passives read the shared result: ActionBarLossOfTrigger takes one field,
        // ActionBarGainOfTrigger the other.
        run.result.AddActionBarValue = run.result.ReducedActionBarValue = change;
        if (share > 0) {
            ShowBarGain(ship);
            TellRivalsOfGain(run, ship, change);
        } else {
            ShowBarLoss(ship);
            // A loss that the owner inflicts on itself does not set off its own passive for
            // losses, but its rivals are told in either case.
            if (!hostOnly) run.Trigger(ship, Timing::PassiveTriggerOnSelfActionBarByReduce);
            TellRivalsOfLoss(run, ship);
        }
    }
}

// Lowers the targets' action bars by a share, and gives the taken points to the skill's owner. A negative share raises
// the targets' bars.
class SkillActionStealActionBar : public SkillActionBase {
    // Works in two phases: the bars are lowered here while run.value sums up the stolen points,
    // and OnActionFinished pays the sum out. The branch for the host leaves run.value at 0, so
    // nothing is paid out then.
    Task<> DoAction(ActionRun& run) override {
        const float share = run.row.float_param1 * run.use.MultipleValue;
        if (run.row.int_param4 > 0) StealFromHost(run, share);
        else
            for (ShipObject* target : run.targets) StealFromTarget(run, target, share);
        co_return;
    }

    static void StealFromTarget(ActionRun& run, ShipObject* ship, float share) {
        if (!run.Affects(ship, run.row.bool_param1) || HoldsItsBar(ship) || !BarChangeLands(run, ship, share)) return;
        const float stolen = ship->StealActionBar(share, run.row.int_param1 > 0);
        // Summed over all targets: losses of 200 and 150 make 350. With a negative share the sum
        // does not rise above 0, and OnActionFinished gives the owner nothing.
        run.value += stolen;
        if (share < -kTiny) ShowBarGain(ship);
        if (share <= kTiny) return;
        ShowBarLoss(ship);
        // StealActionBar returns a loss as a positive number, while passives expect a negative
        // change that they can add to a bar. Without the minus sign,
        // SkillActionReduceActionBarByReduced would raise bars.
        run.result.ReducedActionBarValue = -stolen;
        run.Trigger(ship, Timing::PassiveTriggerOnSelfActionBarByReduce);
        TellRivalsOfLoss(run, ship);
    }

    static void StealFromHost(ActionRun& run, float share) {
        ShipObject* host = run.host;
        // Reads the tag directly instead of calling HoldsItsBar, so a protected host shows no
        // hint. There is no resistance roll on this path either.
        if (!host || host->HasStateTag(StateTagType::IgnoreDecreaseAction) || run.IsWeak(host, run.row.bool_param1))
            return;
        host->StealActionBar(share, run.row.int_param1 > 0);
        if (share < -kTiny) ShowBarGain(host);
        if (share <= kTiny) return;
        run.Trigger(host, Timing::PassiveTriggerOnSelfActionBarByReduce);
        ShowBarLoss(host);
    }

    // The skill owner's bar is set to the stolen amount, not raised by it.
    void OnActionFinished(ActionRun& run) override {
        if (!run.host || !(run.value > 0)) return;
        // The enhancement is applied once to the whole sum: 350 stolen points with a factor of 1.2
        // become 420.
        const float loot = run.value * BarEnhanceOf(run.host);
        run.host->SetActionValue(loot);
        ShowBarGain(run.host);
        TellRivalsOfGain(run, run.host, loot);
        // Called on the ship itself and not through run.Trigger, so this action's result is not
        // handed to the passive.
        run.host->Trigger(Timing::PassiveTriggerOnSelfActionBarByAdd);
    }
};

// Returns the bar's value after the change. If the bar is more than full, a loss is subtracted from the full value.
float BarAfter(const ShipObject* ship, float change) {
    // With a full value of 1000, a bar of 1300 and a change of -200 give 800, not 1100, while +200
    // gives 1500. The result does not drop below 0.
    const float full = SystemConfig::MaxTimeToActInBattle;
    return std::max(0.0f, (change < 0 ? std::min(ship->ActionValue(), full) : ship->ActionValue()) + change);
}

// --- Repeating the change that triggered the passive

float ActionBarLossOfTrigger(const ActionRun& run) { return run.trigger ? run.trigger->ReducedActionBarValue : 0; }
// The number returned here reaches the function registered next to it in kActionBarActions as
// run.value. Without a triggering result it is 0.
float ActionBarGainOfTrigger(const ActionRun& run) { return run.trigger ? run.trigger->AddActionBarValue : 0; }

void SkillActionReduceActionBarByReduced(ActionRun& run) {
    if (!run.trigger) return;
    for (ShipObject* ship : run.targets) {
        if (IsDead(ship)) continue;
        // The recorded loss is negative, so adding it lowers the bar: 600 and -150 give 450. The
        // new value is computed from the bar as it stands before the passive is triggered.
        const float bar = BarAfter(ship, run.value);
        run.Trigger(ship, Timing::PassiveTriggerOnSelfActionBarByReduce);
        ship->SetActionValue(bar);
        ship->Hint(kBarFell, kBadHint);
        TellRivalsOfLoss(run, ship);
    }
}

void SkillActionAddActionBarByEmenyAdded(ActionRun& run) {
    if (!run.trigger || !run.host || IsDead(run.host)) return;
    // Only a gain is enhanced: 200 with a factor of 1.5 adds 300, whereas a negative value is
    // applied as it is.
    run.host->SetActionValue(BarAfter(run.host, run.value > 0 ? run.value * BarEnhanceOf(run.host) : run.value));
    run.host->Hint(kBarRose, kGoodHint);
}

// --- Reactions to an attack; each function returns the change of the host's bar

float SkillActionChangeActionBarByDmgTaken(const ActionRun& run) {
    // Each lost share `step` of the ship's maximum hit points changes the bar by `forEachStep`.
    const float forEachStep = run.row.float_param1, step = run.row.float_param2;
    const auto* taken = run.trigger ? run.trigger->AttackResults.PerTargetDamage.Find(run.host) : nullptr;
    // A step of 0 or less would divide by zero or turn the sign around below, so it counts as no
    // change.
    if (!taken || taken->TotalRealDamage <= 0 || step <= 0) return 0;
    // Only whole steps count. With 3500 damage, 10000 maximum hit points, a step of 0.1 and 0.05
    // for each step, 3.5 steps are cut to 3 and the bar changes by 0.15.
    return forEachStep * Truncate(taken->TotalRealDamage / run.host->GetRealMaxHp() / step);
}

float SkillActionChangeActionBarByAttackType(const ActionRun& run) {
    // Judges the skill that triggered the passive, and falls back to the passive's own skill if
    // the trigger names none.
    const BattleSkillData& skill = run.trigger && run.trigger->Skill ? *run.trigger->Skill : run.skill;
    return skill.CheckIsAoeAttackSkill() ? run.row.float_param1 : run.row.float_param2;
}

// Second phase of both reactions above; run.value holds the number that they returned. The change
// is neither resisted nor reported to rivals, and one close to 0 shows no hint.
void MoveBarOfHost(ActionRun& run) {
    if (!run.host) return;
    run.host->ChangeActionBar(run.value, false, BarEnhanceOf(run.host));
    if (run.value > kTiny) run.host->Hint(kBarRose, kGoodHint);
    if (run.value < -kTiny) run.host->Hint(kBarFell, kBadHint);
}

// --- Multiplier

void SkillActionSSetMultipleByTurnMeterReduced(ActionRun& run) {
    const float lastLoss = run.host ? run.host->CurReducedActionBarValue : 0;
    const bool isProportional = run.row.int_param5 == 2;
    run.use.ResetMultipleValue();
    // With a last loss of 300 and a float_param1 of 0.01, int_param5 = 2 gives 3, 0 gives the bare
    // 300, and other values give 1 + 3 = 4.
    run.use.MultipleValue = isProportional ? lastLoss * run.row.float_param1 : run.MultipleFrom(lastLoss);
}

const ActionFamily kActionBarActions{
    Action(SkillActionType::ChangeActionBar, SkillActionChangeActionBar),
    Action<SkillActionStealActionBar>(SkillActionType::StealActionBar),
    Action(SkillActionType::ReduceActionBarByReduced, ActionBarLossOfTrigger, SkillActionReduceActionBarByReduced),
    Action(SkillActionType::AddActionBarByEmenyAdded, ActionBarGainOfTrigger, SkillActionAddActionBarByEmenyAdded),
    Action(SkillActionType::ChangeActionBarByDmgTaken, SkillActionChangeActionBarByDmgTaken, MoveBarOfHost),
    Action(SkillActionType::ChangeActionBarByAttackType, SkillActionChangeActionBarByAttackType, MoveBarOfHost),
    Action(SkillActionType::SetMultipleByTurnMeterReduced, SkillActionSSetMultipleByTurnMeterReduced),
};

}  // namespace
