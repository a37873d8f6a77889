/*
 * Builds the context in which an action runs, and carries out the steps that many actions share. A
 * DamageInfo made by NewHit or NewHeal is applied by Hit or Deal, which also enter it into the
 * run's one result. The steps at the end of an attack read that result, so they must come after
 * the hits are recorded. Trigger passes the same object on to passives, so what an action writes
 * before the call is what they find.
 */
#include "battle/skills/actions/action_run.h"

#include "battle/skills/actions/skill_action_base.h"

namespace {

// Must outlive all runs, because lastResult is a reference and is bound to this object when the
// skill has no previous component.
const SkillActionResult kNoResult;

}  // namespace

// Members are initialised in the order of their declaration, so mUse and mResult have to stay
// declared before use, result and trigger, which refer to what they own. Holding mUse also keeps
// the triggering result in its request alive.
ActionRun::ActionRun(SkillActionBase& action, std::shared_ptr<SkillUse> shared, const ComponentRun& component,
                     const ComponentRun* last)
    : mUse(std::move(shared)),
      mResult(std::make_shared<SkillActionResult>(&action.Skill())),
      action(action),
      row(action.RawData()),
      skill(action.Skill()),
      host(action.HostShip()),
      use(*mUse),
      component(component),
      targets(component.TargetListForActions),
      result(*mResult),
      lastResult(last ? last->ComponentActionResults : kNoResult),
      trigger(use.request.actionResultForTrigger.get()),
      mLastComponent(last) {
    result.IsCounterAttack = use.request.isCounterAttack;
    result.IsUnionAttack = use.request.isUnionAttack;
}

DamageInfo ActionRun::NewHit(ShipObject* target, float damage, bool isDirect) const {
    DamageInfo hit{.AttackType = skill.SkillAttackType(),
                   .DamageType = skill.SkillDamageType(),
                   .Target = target,
                   .IsHit = true,
                   .IsDirectlyAttacked = isDirect};
    hit.SetDamage(damage);
    return hit;
}

DamageInfo ActionRun::NewHeal(ShipObject* target, float amount) const {
    DamageInfo heal{
        .DamageType = DamageType::DtHeal, .Target = target, .IsHit = true, .IsHeal = true, .IsAoe = component.IsAoe};
    heal.SetDamage(amount);
    return heal;
}

void ActionRun::Hit(DamageInfo& info) {
    // The target takes the hit before it is recorded, since Record reads IsTargetKilled, which
    // NewHit leaves at its default.
    info.Target->OnDirectlyHit(info, host, row.id);
    Record(info);
    Hub().OnShipHpChanged(host, info, true);
}

void ActionRun::Deal(DamageInfo& info, ShipObject* source, const TakeOptions& options) {
    info.Target->TakeHealOrDamage(info, source, options);
    Hub().OnShipHpChanged(source, info, false);
    Record(info);
}

void ActionRun::Record(const DamageInfo& info) {
    if (info.IsHeal) return result.HealingResults.UpdateResult(info);
    result.AttackResults.UpdateResult(info);
    if (info.IsTargetKilled) result.AddCountKilledTargets(info.Target);
}

void ActionRun::TryTriggerPassiveOnAttackEnd() { TryTriggerPassive(targets); }

void ActionRun::TryTriggerPassiveOnOnceAttackEnd(ShipObject* target) {
    // Walks a copy of the list, so the loop stays valid if a triggered passive changes the ship's
    // skills.
    for (const BattleSkillData* each : CopyOf(target->SkillManager().BattleSkills())) {
        if (Timing(each->Row().passive_trigger_time) != Timing::PassiveTriggerOnOnceAttackAction) continue;
        // Taking the id out lets the next call trigger the ship's token damage passives even if an
        // earlier hit did so. Putting it back afterwards keeps the call at the end of the attack
        // from triggering them once more. Ships with the same row id share one entry.
        std::erase(mAnsweredKinds, target->Row().id);
        TryTriggerPassive({target});
        mAnsweredKinds.push_back(target->Row().id);
    }
}

void ActionRun::TryTriggerPassive(const Ships& ships) {
    using enum PassiveTriggerTiming;
    if (!host) return;
    const SingleAttackResult& attack = result.AttackResults;
    // Damage from a buff's skill neither steals life nor sets off the caster's passives, but the
    // ships that were hit still react below.
    if (!CasterBuff()) {
        if (!attack.PerTargetDamage.empty()) {
            // Comes before the trigger, so the passives find the stolen life already in the
            // result.
            StealLifeAndCutMaximum();
            Trigger(host, PassiveTriggerOnHitTarget);
        }
        host->BuffManager().RemoveBuff({.buffTagId = static_cast<int>(StateTagType::RemoveAfterAttacked)});
    }
    for (ShipObject* ship : ships) {
        const AttackResultPerTarget* taken = attack.PerTargetDamage.Find(ship);
        // A target without a recorded hit does not react and keeps its RemoveOnHit buffs.
        if (!taken) continue;
        if (!std::ranges::count(mAnsweredKinds, ship->Row().id))
            ship->TriggerPassiveOnTokenDamageWhenActionEnd(mResult, *taken);
        ship->BuffManager().RemoveBuff({.buffTagId = static_cast<int>(StateTagType::RemoveOnHit)});
    }
    // The last three passives are kept for the ship whose turn it is; an attack by another ship
    // ends here.
    if (CasterBuff() || host != GamePlay().CurrentActingShip()) return;
    if (attack.TotalDirectDamage > 0) Trigger(host, PassiveTriggerOnMadeDirectDamage);
    if (attack.CriticalCount > 0) Trigger(host, PassiveTriggerOnMadeCriticalDamage);
    if (!result.KilledTargets.empty()) Trigger(host, PassiveTriggerOnKillTarget);
}

void ActionRun::StealLifeAndCutMaximum() {
    const float steal = host->GetShipAttribute(Attr::BATTLE_LIFE_STEAL_MODIFIER);
    const float cut = host->GetShipAttribute(Attr::BATTLE_DECREASE_TARGET_MAX_HP);
    for (const auto& [target, taken] : result.AttackResults.PerTargetDamage) {
        if (!taken.DoesMadeDirectDamage()) continue;
        // Each part is reduced by its own resistance, then both are added: 0.3 * (1 - 0.5) from
        // the attacker and 0.2 * (1 - 0) offered by the target make a rate of 0.35.
        float rate = steal > kTiny ? steal * (1 - target->GetShipAttribute(Attr::BATTLE_LIFE_STEAL_RES_MODIFIER)) : 0;
        if (const float offered = target->GetShipAttribute(Attr::BATTLE_LIFE_STEAL_BY_OTHERS_MODIFIER); offered > kTiny)
            rate += offered * (1 - target->GetShipAttribute(Attr::BATTLE_RES_HEAL_BY_DMG));
        if (rate <= kTiny && cut <= kTiny) continue;

        // Runs several times during an attack with a growing total, so only the part not yet
        // settled counts. If 500 are settled and the total is now 800, the heal and the cut are
        // based on 300.
        const float damage = taken.TotalRealDamage - std::exchange(mSettledDamage.Of(target), taken.TotalRealDamage);
        if (damage <= 0) continue;
        if (rate > kTiny) {
            DamageInfo heal{.DamageType = DamageType::DtLifeSteal,
                            .Target = host,
                            .IsHit = true,
                            .IsHeal = true,
                            .IsDirectlyAttacked = true};
            heal.SetDamage(rate * host->GetShipAttribute(Attr::HEAL_MODIFIER) * damage);
            host->TakeHealOrDamage(heal, host);
            // The heal goes into HealingResults, so recording it does not disturb the damage
            // entries that the loop is walking through.
            Record(heal);
            Hub().OnShipHpChanged(nullptr, heal, false);
        }
        if (cut > kTiny) CutMaximumOf(*target, cut * damage);
    }
}

float ActionRun::CappedMultipleFrom(float count) const {
    // A limit of 0.01 or less counts as not set. With int_param5 = 1, float_param1 = 0.2 and a
    // count of 5 the multiplier is 2, which a float_param2 of 1.5 lowers to 1.5.
    return row.float_param2 > 0.01f ? std::min(MultipleFrom(count), row.float_param2) : MultipleFrom(count);
}

void ActionRun::Trigger(ShipObject* ship, Timing timing, BattleBuff* relatedBuff) {
    if (ship) ship->Trigger(timing, {.actionResult = mResult, .relatedBuff = relatedBuff});
}

void ActionRun::UseSkill(BattleSkillData& other, SkillUseRequest request, Callback<void(SharedResult)> onComplete) {
    // A follow-up lies one level deeper than the skill that starts it: a skill at depth 2 starts
    // others at depth 3.
    request.depth = use.request.depth + 1;
    other.UseSkill(std::move(request), std::move(onComplete));
}

void ActionRun::StartSubAction(SkillActionBase& subAction, Callback<void()> onFinished) {
    isCountedElsewhere = true;
    const auto combine = Guard(this, [this, onFinished](const SkillActionResult& sub) {
        // Merged before onFinished is called, so the code that continues there sees the combined
        // result.
        result.CombineActionResult(sub);
        onFinished();
    });
    // The sub-action gets the same SkillUse, so both share one multiplier.
    subAction.Start(mUse, component, mLastComponent, combine, true);
}

void CutMaximumOf(ShipObject& ship, float amount) {
    if (ship.HasStateTag(StateTagType::CantDecreaseMaxHp)) return;
    ship.DecreaseMaxHp(amount);
    ship.Hint("LOC_BATTLELOG_DECREASE_MAXHP", kBadHint);
}

// A number other than 0, 1 or 2 gives an empty list. For 2, the player's ships come first.
Ships FixedSide(int side) {
    Ships ships;
    if (side == 0 || side == 2) ships = Battle().PlayerShipGroup()->ShipObjectsOnBattleField();
    if (side == 1 || side == 2)
        std::ranges::copy(Battle().CurrentEnemyGroup()->ShipObjectsOnBattleField(), std::back_inserter(ships));
    return ships;
}
