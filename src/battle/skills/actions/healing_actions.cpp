// Actions that give or take hit points by other rules than an attack's, move their maximum, or give turns.
#include "base/text.h"
#include "battle/skills/actions/amounts.h"
#include "battle/skills/actions/skill_action_base.h"

namespace {

void SkillActionHealTarget(ActionRun& run) {
    const skill_action_raw& row = run.row;
    const bool isShare = row.int_param1 > 0, isOfLostHp = row.int_param3 == 1,
               isOfHost = row.int_param5 > 0 && run.host;
    const bool canBeCritical = row.bool_param1;
    const float value = row.float_param1, upgrade = run.skill.GetHealPercentUpgrade();
    const Attr attr = ReferenceAttribute(row);

    const bool canHeal = !run.host || run.host->IsAlive();
    for (ShipObject* target : canHeal ? run.Receivers(row.int_param4 > 0 && run.host) : Ships()) {
        const float critical =
            canBeCritical && Roll() <= target->CalculateCriticalRate(run.host, true) ? row.float_param2 : 1;
        float amount = critical * value * (1 + upgrade);
        if (isShare) {
            const ShipObject& measured = isOfHost ? *run.host : *target;
            float reference = ReferenceValue(row, measured, attr);
            if (isOfLostHp && attr == Attr::HP && !row.bool_param2) reference -= measured.GetCurrentHp();
            amount = reference * (critical * value + value * upgrade) *
                     target->CalculateDamageTypeDamageModifier(DamageType::DtHeal, run.host);
        }
        DamageInfo heal = run.NewHeal(target, std::abs(amount * run.use.MultipleValue));
        run.Deal(heal, run.host);
    }
    run.TryTriggerPassiveOnAttackEnd();
}

// --- Rows that heal when their value is above 0, and else hurt. Under a buff they act for its caster.

bool RowHeals(const ActionRun& run) { return run.row.float_param1 > 0; }

DamageType TypeOfHpChange(const ActionRun& run) {
    if (RowHeals(run)) return DamageType::DtHeal;
    return run.CasterBuff() ? run.CasterBuff()->GetDamageType() : DamageType::DtNone;
}

void HealOrHurt(ActionRun& run, ShipObject& target, float amount, bool ignoresDefense = false) {
    const bool isDirect = run.row.int_param2 > 0;
    DamageInfo info{.DamageType = TypeOfHpChange(run),
                    .Target = &target,
                    .IsHit = true,
                    .IsHeal = RowHeals(run),
                    .IsIgnoreTargetDef = ignoresDefense,
                    .IsFromBuff = run.CasterBuff() != nullptr};
    info.IsAoe = (info.IsHeal || isDirect) && run.component.IsAoe;
    info.SetDamage(amount, isDirect);
    run.Deal(info, run.CasterShip(), {.buffSource = run.CasterBuff()});
}

// An amount, or a share of the maximum or of what is left.
struct SkillActionHealOrDamageByHp : SkillActionBase {
    void OnCreate() override {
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
            if (std::ranges::count(haveHitShips, &target)) return;
            haveHitShips.push_back(&target);
        }
        float amount = std::abs((isShare ? Share(run, target) : run.row.float_param1) * run.use.MultipleValue);
        const float cap = target.GetShipAttribute(Attr::BATTLE_DAMAGE_CAP_BY_MAX_HP);
        if (isBoss && heedsCapOfBosses && !RowHeals(run) && cap > kTiny)
            amount = std::min(amount, cap * target.Data().GetShipBasicAttribute(Attr::HP));
        HealOrHurt(run, target, amount, mIgnoresDefense);
    }

    float Share(const ActionRun& run, const ShipObject& target) const {
        const bool bossesResist = run.row.int_param3 > 0, isOfHost = run.row.int_param5 > 0 && run.host;
        const Attr attr = Type() == SkillActionType::HealOrDmgByCurHp ? Attr::BATTLE_CURRENT_HP : Attr::HP;
        float amount = std::abs(ReferenceValue(run.row, isOfHost ? *run.host : target, attr) * run.row.float_param1);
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

// By the kills or the damage of the component before, of what made the passive fire, or of the whole skill so far.
struct SkillActionHealOrDamageByDamage : SkillActionBase {
    bool StartAction(ActionRun& run) override {
        run.result.IsCounterAttack = run.result.IsUnionAttack = false;
        const SkillActionResult* source = run.row.int_param3 == 0 ? &run.lastResult : run.trigger;
        if (!source) return true;
        if (Type() == SkillActionType::HealOrDmgByKillMade) run.value = ByKills(run, source->KilledTargetsCount());
        else if (Type() == SkillActionType::HealOrDmgByDmgMade) run.value = ByDamage(run, source->AttackResults);
        else run.value = ByDamage(run, run.use.result->AttackResults);
        return true;
    }

    static float ByKills(const ActionRun& run, int kills) {
        const bool isShare = run.row.int_param1 > 0;
        const float value = std::abs(run.row.float_param1) * kills;
        if (!isShare) return value;
        return run.host ? value * ReferenceValue(run.row, *run.host, Attr::HP) : 0;
    }

    static float ByDamage(const ActionRun& run, const SingleAttackResult& attack) {
        const bool onlyTakenByHost = run.row.bool_param1;
        if (!RowHeals(run)) return -(attack.TotalRealDamage * run.row.float_param1);
        float damage = 0;
        for (const auto& [ship, taken] : attack.PerTargetDamage)
            if (!onlyTakenByHost || ship == run.host)
                damage += taken.TotalRealDamage * (1 - ship->GetShipAttribute(Attr::BATTLE_RES_HEAL_BY_DMG));
        return run.row.float_param1 * damage;
    }

    Task<> DoAction(ActionRun& run) override {
        for (ShipObject* target : run.Receivers(run.row.int_param4 > 0)) {
            if (run.value <= 0 || !target->IsAlive()) continue;
            const float modifier = target->CalculateDamageTypeDamageModifier(TypeOfHpChange(run), run.CasterShip());
            HealOrHurt(run, *target, modifier * run.value * run.use.MultipleValue);
        }
        if (RowHeals(run)) run.TryTriggerPassiveOnAttackEnd();
        co_return;
    }
};

// --- Levelling and swapping

float HpLeftOf(const ShipObject* ship) { return ship->GetShipAttribute(Attr::BATTLE_CURRENT_HP); }

void SkillActionHealToAllyMax(ActionRun& run) {
    const float highest = LargestOf(Living(run.targets), HpLeftOf);
    for (ShipObject* target : run.targets) {
        DamageInfo heal = run.NewHeal(target, highest - HpLeftOf(target));
        run.Deal(heal, run.host, {.isIgnoreHealExtra = true});
    }
}

// Neither a heal nor a hit: nobody is told.
void SkillActionExchangeHp(ActionRun& run) {
    const Ships living = Living(run.targets);
    if (living.empty() || !run.host || !run.host->IsAlive()) return;
    const float own = HpLeftOf(run.host);
    run.host->SetCurrentHp(std::min(run.host->GetRealMaxHp(), HpLeftOf(living[0])));
    for (ShipObject* target : living) target->SetCurrentHp(std::min(target->GetRealMaxHp(), own));
}

// --- The maximum

// The heal that made the passive fire, or that of the component before.
float LatestHealOn(const ActionRun& run, const ShipObject* ship) {
    const std::optional<DamageInfo>& answered = run.use.request.damageInfo;
    if (answered && !run.isCountedElsewhere && answered->Target == ship &&
        (answered->DamageType == DamageType::DtHeal || answered->DamageType == DamageType::DtLifeSteal))
        return answered->Damage;
    const float* healed = run.lastResult.HealingResults.PerTargetHeal.Find(ship);
    return healed ? *healed : 0;
}

// Only gives back what was lost.
void SkillActionIncreaseMaxHpByHeal(ActionRun& run) {
    const float shareOfHeal = run.row.float_param1, chance = run.row.float_param2;
    if (Roll() >= chance) return;
    for (ShipObject* target : run.targets) {
        const float amount = LatestHealOn(run, target) * shareOfHeal;
        if (amount <= 0) continue;
        target->IncreaseMaxHp(amount);
        target->Hint("LOC_BATTLELOG_INCREASE_MAXHP", kGoodHint);
    }
}

void SkillActionDecreaseMaxHpDirect(ActionRun& run) {
    for (ShipObject* target : run.targets) {
        if (target->HasStateTag(StateTagType::CantDecreaseMaxHp) || run.IsWeak(target, run.row.bool_param1)) continue;
        target->DecreaseMaxHp(run.row.float_param1);
        target->Hint("LOC_BATTLELOG_DECREASE_MAXHP", kBadHint);
    }
}

// --- Turns

void SkillActionGiveExtraTurn(ActionRun& run) {
    const int turns = run.row.int_param1;
    for (ShipObject* ship : run.Receivers(run.row.int_param4 >= 1)) {
        if (!ship->IsAlive()) continue;
        GamePlay().AddToHighPriorityQueue(ship, turns, run.row.id);
        ship->Hint("LOC_BATTLELOG_EXTRATURN", kGoodHint);
        ship->Trigger(Timing::PassiveTriggerOnGetExtraTurn);
    }
}

const ActionFamily kHealingActions{
    Action<SkillActionHealOrDamageByHp>(SkillActionType::HealOrDmg),
    Action<SkillActionHealOrDamageByHp>(SkillActionType::HealOrDmgByHp),
    Action<SkillActionHealOrDamageByHp>(SkillActionType::HealOrDmgByCurHp),
    Action<SkillActionHealOrDamageByDamage>(SkillActionType::HealOrDmgByKillMade),
    Action<SkillActionHealOrDamageByDamage>(SkillActionType::HealOrDmgByDmgMade),
    Action<SkillActionHealOrDamageByDamage>(SkillActionType::HealOrDmgBySkillDmgMade),
    Action(SkillActionType::ExtraTurn, SkillActionGiveExtraTurn),
    Action(SkillActionType::HealTarget, SkillActionHealTarget),
    Action(SkillActionType::IncreaseMaxHpByHeal, SkillActionIncreaseMaxHpByHeal),
    Action(SkillActionType::HealToAllyMax, SkillActionHealToAllyMax),
    Action(SkillActionType::ExchangeHp, SkillActionExchangeHp),
    Action(SkillActionType::DecreaseMaxHpDirect, SkillActionDecreaseMaxHpDirect),
};

}  // namespace
