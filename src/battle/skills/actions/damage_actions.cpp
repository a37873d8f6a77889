// Actions that deal damage without firing a weapon.
#include "base/trimmed.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/skills/actions/amounts.h"
#include "battle/skills/actions/skill_action_base.h"

namespace {

// Turns the rows of weaponless damage actions into hits on run.targets, with kDamageActions tying
// each action type to its handler. A handler takes its amount from the row, the target's hit
// points or the target's buffs, fills a DamageInfo and passes it to run.Hit or run.Deal; the
// instant kill calls the ship directly instead. Actions derived from the struct below end by
// refreshing the host's skill state and then triggering the passives for the end of an attack, in
// that order. The plain functions have no such end step, so the fixed damage triggers those
// passives itself.
struct ActionEndingAsAttack : SkillActionBase {
    Task<> PostActionEnd(ActionRun& run) override {
        run.use.UpdateHostSkillState();
        co_return run.TryTriggerPassiveOnAttackEnd();
    }
};

// Deals the skill's damage at each of the times in DirectlyDamageConfig. Each hit can miss.
struct SkillActionDirectlyDamage : ActionEndingAsAttack {
    // An empty string_param leaves mConfig null. The action then makes one immediate pass and
    // shows no effect, sound or animation of its own.
    void OnCreate() override {
        const std::string& name = RawData().string_param;
        if (!name.empty()) mConfig = Stage().Data<DirectlyDamageConfig>(AttackEffectPath(name));
    }

    // Every pass deals the full damage again. With trigger times 0.2 and 0.5, a target that stays
    // alive is hit twice, and the damage isn't divided between the passes.
    Task<> DoAction(ActionRun& run) override {
        run.use.ResetSkillState();
        std::vector<Task<>> passes;
        if (mConfig)
            for (const float time : mConfig->TriggerTime) passes.push_back(HitAllAfter(run, time));
        // Covers both a missing config and a config with an empty TriggerTime list, so that the
        // action still deals its damage once.
        if (passes.empty()) passes.push_back(HitAllAfter(run, 0));
        for (const Task<>& pass : passes) co_await pass;
    }

    Task<> HitAllAfter(ActionRun& run, float seconds) {
        if (seconds > kTiny) co_await Seconds(seconds);
        for (ShipObject* target : run.targets) {
            target->ResetTotalDirectDamageBySingleAttacker();
            // Checked in each pass, because an earlier pass or an earlier hit in this one may have
            // destroyed the target.
            if (target->IsAlive()) CalculateAndMakeDamage(run, *target);
        }
    }

    // The flags in int_param2 and int_param4 switch something off when set. A row with zeros in
    // all four columns therefore gives a rolled, direct hit that can miss and can be critical.
    void CalculateAndMakeDamage(ActionRun& run, ShipObject& target) const {
        const bool cannotMiss = run.row.int_param1 != 0, canBeCritical = run.row.int_param2 == 0;
        const bool isPlain = run.row.int_param3 != 0, isDirect = run.row.int_param4 == 0;
        // The plain branch supplies one value and leaves the other members of SkillDamage at their
        // defaults, while RollSkillDamage can also fill the state, the extra critical rate and the
        // block flag.
        const SkillDamage damage =
            isPlain ? SkillDamage{run.use.GetSkillDamageForCurrentTarget(target)} : RollSkillDamage(run, target);

        DamageInfo hit = run.NewHit(&target, damage.amount, isDirect);
        hit.SkillState = damage.state;
        hit.IsIgnoreShield = run.host && run.host->HasStateTag(StateTagType::IgnoreShield);
        // Reads the damage type that NewHit has put into the hit, so it has to come after that
        // call.
        hit.IsIgnoreTargetDef = hit.DamageType == DamageType::DtDetonate;
        hit.IsAoe = isDirect && run.component.IsAoe;
        // With cannotMiss no roll is made at all. Otherwise a roll equal to the hit rate still
        // hits.
        hit.IsHit = cannotMiss || Roll() <= target.CalculateHitRate(hit.AttackType, run.host);
        if (!hit.IsHit) hit.SetRealDamage(0);  // a miss doesn't change the hit points
        // Must follow the hit check, so that a miss isn't rolled for a critical. The missed hit
        // still goes through run.Hit with a damage of 0.
        if (hit.IsHit && canBeCritical) RollCritical(hit, run.host, damage.extraCriticalRate);
        run.Hit(hit);
        if (mConfig) Show(hit);
        if (damage.breaksBlock) run.host->Hint("LOC_BATTLELOG_IGNORE_BLOCK_DAMAGE", kGoodHint);
    }

    // Requires mConfig, which the caller checks. The effect and the sound need a hit, but the
    // animation also plays on a miss.
    void Show(const DamageInfo& hit) const {
        ShipView& view = hit.Target->View();
        if (hit.IsHit && !mConfig->HitEffectPrefabPath.empty())
            view.SpawnEffect(mConfig->HitEffectPrefabPathWithoutExt(), false);
        if (hit.IsHit && !IsBlank(mConfig->HitEffectSound)) Stage().PlaySound(mConfig->HitEffectSound);
        if (mConfig->ShowAnim && !mConfig->AnimName.empty()) view.PlayAnimation(mConfig->AnimName, false);
    }

    const DirectlyDamageConfig* mConfig = nullptr;
};

// --- Additional hits after an attack

void DealExtraHit(ActionRun& run, ShipObject& target, float damage, bool ignoresDefense) {
    DamageInfo hit = run.NewHit(&target, damage, false);
    hit.IsCanReboundDamage = true;
    hit.IsIgnoreTargetDef = ignoresDefense;
    run.Hit(hit);
    // The passives fire after the hit has gone through run.Hit, first on the target and then on
    // its whole side. They fire whether or not the target survived it.
    target.Trigger(Timing::PassiveTriggerOnTakenSkillDamage);
    TriggerOnAll(target.OwnSide(), Timing::PassiveTriggerOnAllyTakenSkillDamage);
}

// The resistance is applied before the cap. With 10000 maximum hit points and a share of 0.1 the
// damage starts at 1000, a resistance of 0.3 lowers it to 700, and a cap of 500 leaves 500.
void SkillActionExtraDamageAfterAttack(ActionRun& run) {
    const float shareOfMaximum = run.row.float_param1;
    for (ShipObject* target : run.targets) {
        // The tag spares a ship only while at least one of its battle skills isn't blocked. A ship
        // without battle skills isn't spared, because all_of is true for an empty list.
        const bool isSpared = target->HasStateTag(StateTagType::NotTriggeredAttackTalentTreeExtraDamageSkill) &&
                              !std::ranges::all_of(target->SkillManager().BattleSkills(), &BattleSkillData::IsBlocked);
        if (isSpared || !target->IsAlive()) continue;
        float damage = target->GetRealMaxHp() * shareOfMaximum;
        if (const float resistance = target->GetShipAttribute(Attr::BATTLE_RES_DMG_BY_MAX_HP); resistance > 0.01f)
            damage *= 1 - resistance;
        // An attribute of 0.01 or less counts as not set, so a cap of 0 means no limit and not
        // zero damage.
        if (const float cap = target->GetShipAttribute(Attr::BATTLE_EXTRA_DAMAGE_CAP); cap > 0.01f)
            damage = std::min(damage, cap);
        DealExtraHit(run, *target, damage, false);
    }
}

void SkillActionDamageByLostHp(ActionRun& run) {
    const float shareOfLost = run.row.float_param1, mostTimesLastHit = run.row.float_param2;
    const bool ignoresDefense = run.row.bool_param1;
    for (ShipObject* target : run.targets) {
        if (!target->IsAlive()) continue;
        const float damage = std::min((target->GetRealMaxHp() - target->GetCurrentHp()) * shareOfLost,
                                      target->GetLastTotalDirectDamageBySingleAttacker() * mostTimesLastHit);
        DealExtraHit(run, *target, damage, ignoresDefense);
    }
}

// --- Detonations: deal all remaining turns of a burn or acid at once

Buffs BuffsThatDeal(DamageType type, const ShipObject& ship) {
    // A destroyed ship yields an empty list, which is why the detonations below can ask without
    // checking first.
    if (!ship.IsAlive()) return {};
    return Where(ship.BuffManager().GetAllBuffList(), [=](BattleBuff* buff) { return buff->GetDamageType() == type; });
}

// Holds the arithmetic that burns and acid share. It works out the damage of a single turn, and
// the derived actions repeat that for the remaining turns.
struct Detonation : ActionEndingAsAttack {
    // Returns the share of the maximum hit points that the buff takes each turn.
    static float ShareTakenEachTurn(const BattleBuff& buff) {
        const BattlePassiveSkillData* skill = buff.RelatedPassiveSkill();
        // The share is read from the first action of the first component, so a buff's skill must
        // keep its damage there. If the skill, the component or the action is missing, the share
        // is 0 and the buff adds no damage.
        if (!skill || skill->ComponentList().empty()) return 0;
        const auto& actions = skill->ComponentList()[0]->Actions();
        return actions.empty() ? 0 : actions[0]->RawData().float_param1;
    }

    static float CalculateDamage(const ActionRun& run, const BattleBuff& buff, const ShipObject& ship) {
        // The cap applies to the bare share, before the modifier and MultipleValue, so the result
        // can exceed it. With 10000 hit points and a share of -0.05, an uncapped 500 becomes 1200
        // at a modifier of 1.2 and a MultipleValue of 2. The sign of the share is dropped.
        const float damage = CappedBuffDamage(std::abs(ship.GetRealMaxHp() * ShareTakenEachTurn(buff)), buff, ship);
        return std::abs(damage * ship.CalculateDamageTypeDamageModifier(buff.GetDamageType(), buff.BuffCater) *
                        run.use.MultipleValue);
    }

    // Fills the hit by hand with IsHit set, so a detonation is never rolled for a miss or a
    // critical here. It is dealt in the name of buff.BuffCater, not of the host that sets it off.
    static void ApplyDamage(ActionRun& run, ShipObject& ship, float damage, DamageType type, BattleBuff& buff) {
        DamageInfo hit{
            .DamageType = type, .Target = &ship, .IsHit = true, .IsFromBuff = true, .IsDirectlyAttacked = true};
        hit.SetDamage(damage);
        run.Deal(hit, buff.BuffCater, {.buffSource = &buff});
    }
};

// Deals the remaining damage of all burns on a target as one hit.
struct SkillActionDirectlyDamageByBurn : Detonation {
    Task<> DoAction(ActionRun& run) override {
        run.use.ResetSkillState();
        for (ShipObject* target : run.targets) {
            target->ResetTotalDirectDamageBySingleAttacker();
            CalculateAndMakeDamage(run, *target);
        }
        co_return;
    }

    static void CalculateAndMakeDamage(ActionRun& run, ShipObject& target) {
        const Buffs burns = BuffsThatDeal(DamageType::DtOnFire, target);
        if (burns.empty()) return;
        float total = 0;
        // Sums before anything is dealt, so every turn is based on the same state of the ship.
        // Burns of 100 with 2 turns left and 200 with 3 turns left give 800.
        for (const BattleBuff* burn : burns)
            for (int turn = 0; turn < burn->LeftDuration(); ++turn) total += CalculateDamage(run, *burn, target);
        // Read before the hit, so that the removal doesn't depend on the buff still existing
        // afterwards.
        const int lastId = burns.back()->Id();
        // One hit can name only one source, so the last burn and its caster stand for the whole
        // total.
        ApplyDamage(run, target, total, DamageType::DtOnFire, *burns.back());
        target.BuffManager().RemoveBuff({.buffId = lastId});
    }
};

// For each remaining turn of each acid buff on a target, deals one hit to every ship of the target's side.
struct DirectlyDamageByAcid : Detonation {
    Task<> DoAction(ActionRun& run) override {
        run.use.ResetSkillState();
        // Collects all hits before dealing the first, so that a ship destroyed on the way changes
        // neither who is hit nor for how much. An acid with 2 turns left on a side of 3 living
        // ships gives 6 hits.
        PerShip<std::vector<std::pair<float, BattleBuff*>>> hits;
        for (ShipObject* target : run.targets) {
            target->ResetTotalDirectDamageBySingleAttacker();
            for (BattleBuff* acid : BuffsThatDeal(DamageType::DtAcid, *target))
                for (int turn = 0; turn < acid->LeftDuration(); ++turn)
                    for (ShipObject* ship : Living(target->OwnSide()))
                        hits.Of(ship).emplace_back(CalculateDamage(run, *acid, *ship), acid);
        }
        for (const auto& [ship, ofShip] : hits)
            for (const auto& [damage, acid] : ofShip) ApplyDamage(run, *ship, damage, DamageType::DtAcid, *acid);
        // Comes after all hits, because each of them names its acid as the source. Removal goes by
        // tag rather than by the id of a single buff.
        for (ShipObject* target : run.targets)
            if (target->IsAlive())
                target->BuffManager().RemoveBuff({.buffTagId = static_cast<int>(StateTagType::Acid)});
        co_return;
    }
};

// --- Fixed damage, ignoring defence, shields, blocks and sharing

void SkillActionFixDamageAndIgnoreAll(ActionRun& run) {
    const auto damage = static_cast<float>(run.row.int_param1);
    for (ShipObject* target : run.targets) {
        DamageInfo hit = run.NewHit(target, damage, true);
        hit.AttackType = AttackType::AtNone;
        hit.IsIgnoreTargetDef = true;
        hit.IsAoe = run.component.IsAoe;
        // Uses run.Deal with isIgnoreDamageChange, so the whole number from int_param1 is handed
        // over without a roll or a modifier on the way.
        run.Deal(hit, run.host, {.isIgnoreDamageChange = true});
    }
    run.TryTriggerPassiveOnAttackEnd();
}

// A ship id above 0 decides alone and makes the summon group irrelevant. If neither is above 0,
// every living target is meant. An int_param3 of 2 stops after the first two matching ships, and 0
// sets no limit.
void SkillActionInstantKill(ActionRun& run) {
    const int shipId = run.row.int_param1, summonGroup = run.row.int_param2, most = run.row.int_param3;
    int kills = 0;
    for (ShipObject* target : run.targets) {
        if (most != 0 && kills >= most) break;
        const bool isMeant =
            shipId > 0 ? target->Row().id == shipId : summonGroup < 1 || target->Data().SummonGroup() == summonGroup;
        if (!isMeant || !target->IsAlive()) continue;
        target->InstantKill();
        ++kills;
    }
    // Runs even if no ship matched, and then passes on 0.
    run.SetMultiple(kills);
}

// The handlers are local to this file, so one without an entry here can't be reached.
const ActionFamily kDamageActions{
    Action<SkillActionDirectlyDamage>(SkillActionType::DirectlyDamage),
    Action(SkillActionType::InstantKill, SkillActionInstantKill),
    Action(SkillActionType::ExtraDamageAfterAttack, SkillActionExtraDamageAfterAttack),
    Action<SkillActionDirectlyDamageByBurn>(SkillActionType::DirectlyDamageByBurn),
    Action<DirectlyDamageByAcid>(SkillActionType::DirectlyDamageByAcid),
    Action(SkillActionType::FixDamageAndIgnoreAll, SkillActionFixDamageAndIgnoreAll),
    Action(SkillActionType::DamageByLostHp, SkillActionDamageByLostHp),
};

}  // namespace
