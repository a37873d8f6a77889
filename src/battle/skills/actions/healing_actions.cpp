// Actions that heal, change hit points without an attack, or grant extra turns.
#include "base/text.h"
#include "battle/skills/actions/amounts.h"
#include "battle/skills/actions/skill_action_base.h"

namespace {

// Heals ships, changes, levels or swaps their hit points, and grants extra turns. Where a row may
// do either, a value above 0 heals and any other value damages; RowHeals decides this, and
// HealOrHurt receives amounts without a sign. For changes that depend on kills or earlier damage,
// HpChangeByResult supplies the value that SkillActionHealOrDamageByDamage then applies as
// run.value. Most changes go through run.Deal, but the swap writes the hit points directly.
void SkillActionHealTarget(ActionRun& run) {
    const skill_action_raw& row = run.row;
    const bool isShare = row.int_param1 > 0, isOfLostHp = row.int_param3 == 1,
               isOfHost = row.int_param5 > 0 && run.host;
    const bool canBeCritical = row.bool_param1;
    const float value = row.float_param1, upgrade = run.skill.GetHealPercentUpgrade();
    const Attr attr = ReferenceAttribute(row);

    // A destroyed host heals nobody, but a run without a host does heal. The passives at the end
    // are triggered in either case.
    const bool canHeal = !run.host || run.host->IsAlive();
    for (ShipObject* target : canHeal ? run.Receivers(row.int_param4 > 0 && run.host) : Ships()) {
        // Rolled for each target separately, so one use can be critical on some ships only.
        const float critical =
            canBeCritical && Roll() <= target->CalculateCriticalRate(run.host, true) ? row.float_param2 : 1;
        // The fixed amount: a value of 500 with a critical factor of 1.5 and an upgrade of 0.2
        // gives 900.
        float amount = critical * value * (1 + upgrade);
        if (isShare) {
            const ShipObject& measured = isOfHost ? *run.host : *target;
            float reference = ReferenceValue(row, measured, attr);
            // Turns the maximum into the lost hit points: 10000 less a current 4000 leaves 6000.
            // Other reference attributes stay as they are.
            if (isOfLostHp && attr == Attr::HP && !row.bool_param2) reference -= measured.GetCurrentHp();
            // Here the critical factor doesn't multiply the upgrade. A reference of 1000 with a
            // value of 0.1, a factor of 2 and an upgrade of 0.5 gives 1000 * (0.2 + 0.05) = 250,
            // before the target's modifier for heals.
            amount = reference * (critical * value + value * upgrade) *
                     target->CalculateDamageTypeDamageModifier(DamageType::DtHeal, run.host);
        }
        DamageInfo heal = run.NewHeal(target, std::abs(amount * run.use.MultipleValue));
        run.Deal(heal, run.host);
    }
    run.TryTriggerPassiveOnAttackEnd();
}

// --- Rows that heal if their value is above 0, otherwise damage. In a buff they act for its caster.

bool RowHeals(const ActionRun& run) { return run.row.float_param1 > 0; }

// Damage from a buff keeps the type of that buff, while outside a buff it has none.
DamageType TypeOfHpChange(const ActionRun& run) {
    if (RowHeals(run)) return DamageType::DtHeal;
    return run.CasterBuff() ? run.CasterBuff()->GetDamageType() : DamageType::DtNone;
}

// The direction is carried by IsHeal and not by the sign of the amount. IsHit is set outright, so
// these changes can't miss, and damage counts as area damage only if it is direct.
void HealOrHurt(ActionRun& run, ShipObject& target, float amount, bool ignoresDefense = false) {
    const bool isDirect = run.row.int_param2 > 0;
    DamageInfo info{.DamageType = TypeOfHpChange(run),
                    .Target = &target,
                    .IsHit = true,
                    .IsHeal = RowHeals(run),
                    .IsIgnoreTargetDef = ignoresDefense,
                    .IsFromBuff = run.CasterBuff() != nullptr,
                    .IsDirectlyAttacked = isDirect,
                    .IsAoe = (RowHeals(run) || isDirect) && run.component.IsAoe};
    info.SetDamage(amount);
    run.Deal(info, run.CasterShip(), {.buffSource = run.CasterBuff()});
}

// Serves three action types. HealOrDmg can only use the fixed value, while the other two can take
// a share of the maximum or of the current hit points.
struct SkillActionHealOrDamageByHp : SkillActionBase {
    void OnCreate() override {
        // Lowered before the search, so the options match in any case and can stand together in
        // one string. The words searched for must therefore be in lower case.
        const std::string options = Lower(RawData().string_param);
        mWillHitBossOnlyOnce = options.find("hit_boss_once") != options.npos;
        mIgnoresDefense = options.find("ignoretargetdef") != options.npos;
    }

    Task<> DoAction(ActionRun& run) override {
        const bool isOnHost = run.row.int_param4 > 0, isUnanswered = run.row.bool_param1;
        for (ShipObject* target : run.Receivers(isOnHost)) ApplyDamage(run, *target);
        if (!isUnanswered) run.TryTriggerPassiveOnAttackEnd();
        co_return;
    }

    void ApplyDamage(ActionRun& run, ShipObject& target) {
        const bool isShare = Type() != SkillActionType::HealOrDmg && run.row.int_param1 > 0;
        const bool heedsCapOfBosses = run.row.float_param2 > 0.1f;
        const bool isBoss = target.Data().IsBoss();
        if (isBoss && mWillHitBossOnlyOnce) {
            // Nothing here empties haveHitShips, so a boss is passed over in later runs of the
            // same action object too, for heals as well as damage.
            if (std::ranges::count(haveHitShips, &target)) return;
            haveHitShips.push_back(&target);
        }
        float amount = std::abs((isShare ? Share(run, target) : run.row.float_param1) * run.use.MultipleValue);
        const float cap = target.GetShipAttribute(Attr::BATTLE_DAMAGE_CAP_BY_MAX_HP);
        // The limit applies after MultipleValue and only to damage. A boss with a basic 100000 hit
        // points and a cap of 0.05 loses at most 5000.
        if (isBoss && heedsCapOfBosses && !RowHeals(run) && cap > kTiny)
            amount = std::min(amount, cap * target.Data().GetShipBasicAttribute(Attr::HP));
        HealOrHurt(run, target, amount, mIgnoresDefense);
    }

    float Share(const ActionRun& run, const ShipObject& target) const {
        const bool bossesResist = run.row.int_param3 > 0, isOfHost = run.row.int_param5 > 0 && run.host;
        const Attr attr = Type() == SkillActionType::HealOrDmgByCurHp ? Attr::BATTLE_CURRENT_HP : Attr::HP;
        float amount = std::abs(ReferenceValue(run.row, isOfHost ? *run.host : target, attr) * run.row.float_param1);
        // Only damage from a buff is capped, and the modifiers below can still raise the capped
        // amount.
        if (!RowHeals(run) && run.CasterBuff()) amount = CappedBuffDamage(amount, *run.CasterBuff(), target);
        if (bossesResist && target.Data().IsBoss())
            amount = amount * target.CalculateShipTypeDamageModifier(nullptr) *
                     target.CalculateShipColorTypeDamageModifier(nullptr) *
                     target.CalculateShipBossTypeDamageModifier(nullptr) * target.CalculateDamageModifier(nullptr) *
                     target.CalculateDamageModifierForBless(nullptr) *
                     target.CalculateNatureTypeDamageModifier(run.skill.SkillNatureType(), nullptr);
        return amount * target.CalculateDamageTypeDamageModifier(TypeOfHpChange(run), run.CasterShip());
    }

    bool mWillHitBossOnlyOnce = false, mIgnoresDefense = false;
    Ships haveHitShips;
};

// Three kills at 0.05 with a host reference of 10000 give 1500. A share without a host gives 0,
// which the caller then skips.
float HpChangeByKills(const ActionRun& run, int kills) {
    const bool isShare = run.row.int_param1 > 0;
    const float value = std::abs(run.row.float_param1) * kills;
    if (!isShare) return value;
    return run.host ? value * ReferenceValue(run.row, *run.host, Attr::HP) : 0;
}

float HpChangeByDamage(const ActionRun& run, const SingleAttackResult& attack) {
    const bool onlyTakenByHost = run.row.bool_param1;
    // The value is 0 or negative here, so the minus makes the result positive: 2000 damage at -0.3
    // gives 600. bool_param1 has no effect on this branch.
    if (!RowHeals(run)) return -(attack.TotalRealDamage * run.row.float_param1);
    float damage = 0;
    for (const auto& [ship, taken] : attack.PerTargetDamage)
        if (!onlyTakenByHost || ship == run.host)
            damage += taken.TotalRealDamage * (1 - ship->GetShipAttribute(Attr::BATTLE_RES_HEAL_BY_DMG));
    return run.row.float_param1 * damage;
}

float HpChangeByResult(const ActionRun& run) {
    // An int_param3 of 0 reads the previous action's result and any other value reads the
    // trigger's, which can be null.
    const SkillActionResult* source = run.row.int_param3 == 0 ? &run.lastResult : run.trigger;
    if (!source) return 0;
    switch (run.action.Type()) {
        case SkillActionType::HealOrDmgByKillMade: return HpChangeByKills(run, source->KilledTargetsCount());
        case SkillActionType::HealOrDmgByDmgMade: return HpChangeByDamage(run, source->AttackResults);
        // Reached by HealOrDmgBySkillDmgMade, which counts the result of the whole skill use
        // instead of source.
        default: return HpChangeByDamage(run, run.use.result->AttackResults);
    }
}

void SkillActionHealOrDamageByDamage(ActionRun& run) {
    for (ShipObject* target : run.Receivers(run.row.int_param4 > 0)) {
        // Every receiver gets the full value, not a part of it. A value of 0 is skipped, so no
        // empty heal or hit is dealt.
        if (run.value <= 0 || !target->IsAlive()) continue;
        const float modifier = target->CalculateDamageTypeDamageModifier(TypeOfHpChange(run), run.CasterShip());
        HealOrHurt(run, *target, modifier * run.value * run.use.MultipleValue);
    }
    if (RowHeals(run)) run.TryTriggerPassiveOnAttackEnd();
}

// --- Equalizing and swapping

float HpLeftOf(const ShipObject* ship) { return ship->GetShipAttribute(Attr::BATTLE_CURRENT_HP); }

// Targets at 3000, 5000 and 8000 are healed by 5000, 3000 and 0. Extra healing is ignored, as it
// would lift them above the common level.
void SkillActionHealToAllyMax(ActionRun& run) {
    const float highest = LargestOf(Living(run.targets), HpLeftOf);
    for (ShipObject* target : run.targets) {
        DamageInfo heal = run.NewHeal(target, highest - HpLeftOf(target));
        run.Deal(heal, run.host, {.isIgnoreHealExtra = true});
    }
}

// Raises no events, because this is neither a heal nor a hit.
void SkillActionExchangeHp(ActionRun& run) {
    const Ships living = Living(run.targets);
    if (living.empty() || !run.host || !run.host->IsAlive()) return;
    // Read before the host is changed, or the targets would get back a value taken from one of
    // them.
    const float own = HpLeftOf(run.host);
    // Only the first living target gives its hit points to the host, while all of them receive the
    // host's old ones. A host at 9000 and a target at 4000 with a maximum of 6000 end at 4000 and
    // 6000.
    run.host->SetCurrentHp(std::min(run.host->GetRealMaxHp(), HpLeftOf(living[0])));
    for (ShipObject* target : living) target->SetCurrentHp(std::min(target->GetRealMaxHp(), own));
}

// --- Turns

void SkillActionGiveExtraTurn(ActionRun& run) {
    const int turns = run.row.int_param1;
    for (ShipObject* ship : run.Receivers(run.row.int_param4 >= 1)) {
        if (!ship->IsAlive()) continue;
        // All turns are queued in one call, so the hint and the trigger come once per ship however
        // many turns it gets.
        GamePlay().AddToHighPriorityQueue(ship, turns, run.row.id);
        ship->Hint("LOC_BATTLELOG_EXTRATURN", kGoodHint);
        ship->Trigger(Timing::PassiveTriggerOnGetExtraTurn);
    }
}

// Where a row names two functions, the first works out the value and the second applies it.
const ActionFamily kHealingActions{
    Action<SkillActionHealOrDamageByHp>(SkillActionType::HealOrDmg),
    Action<SkillActionHealOrDamageByHp>(SkillActionType::HealOrDmgByHp),
    Action<SkillActionHealOrDamageByHp>(SkillActionType::HealOrDmgByCurHp),
    Action(SkillActionType::HealOrDmgByKillMade, HpChangeByResult, SkillActionHealOrDamageByDamage),
    Action(SkillActionType::HealOrDmgByDmgMade, HpChangeByResult, SkillActionHealOrDamageByDamage),
    Action(SkillActionType::HealOrDmgBySkillDmgMade, HpChangeByResult, SkillActionHealOrDamageByDamage),
    Action(SkillActionType::ExtraTurn, SkillActionGiveExtraTurn),
    Action(SkillActionType::HealTarget, SkillActionHealTarget),
    Action(SkillActionType::HealToAllyMax, SkillActionHealToAllyMax),
    Action(SkillActionType::ExchangeHp, SkillActionExchangeHp),
};

}  // namespace
