/*
 * Calculates damage and critical hits from the ships' modifiers without dealing the damage.
 * RollSkillDamage yields an amount and an extra critical rate, which is of the kind that
 * RollCritical takes once a DamageInfo exists.
 */
#include "battle/skills/actions/amounts.h"

SkillDamage RollSkillDamage(ActionRun& run, ShipObject& target) {
    const ShipObject* host = run.host;
    const float base = run.use.GetSkillDamageForCurrentTarget(target);
    const auto colors = host ? host->ColorAgainst(target) : ShipColorAgainstEffectType::ColorEffectNormal;
    // Asked once and kept, so the amount and the returned state rest on the same outcome.
    const BattleSkillStateOnTarget state = run.use.TryTriggerSkillState(&target);
    // Colour and hit state are added, not multiplied: 0.3 and 0.2 give 1.5, where separate factors
    // would give 1.56.
    const float affinity = 1 + SystemConfig::CalculateShipColorTypeEffect(colors) +
                           SystemConfig::CalculateStrongOrWeakHitExtraDamagePercent(state);
    const float spread = Random::Instance().Range(-0.05f, 0.05f);
    const float amount = affinity * base * target.CalculateShipTypeDamageModifier(host) *
                         target.CalculateDamageTypeDamageModifier(run.skill.SkillDamageType(), host) *
                         target.CalculateShipColorTypeDamageModifier(host) * target.CalculateDamageModifier(host) *
                         target.CalculateShipBossTypeDamageModifier(host) * (1 + spread) *
                         target.CalculateDamageModifierForBless(host) *
                         target.CalculateNatureTypeDamageModifier(run.skill.SkillNatureType(), host);
    const bool breaksBlock =
        host && target.HasStateTag(StateTagType::BlockDamage) && host->HasStateTag(StateTagType::IgnoreBlockDamage);
    return {amount, state, SystemConfig::CalculateShipColorTypeEffectExtraCritRate(colors), breaksBlock};
}

void RollCritical(DamageInfo& hit, const ShipObject* attacker, float extraRate) {
    const ShipObject& target = *hit.Target;
    // The sum is floored, not each part: an extra rate of -0.1 and a rate of 0.3 leave 0.2.
    hit.IsCritical = Roll() <= std::max(0.0f, extraRate + target.CalculateCriticalRate(attacker));
    if (!hit.IsCritical) return;
    // Ratios of 1.5 and 1.2 give 1.8, so 1000 damage becomes 1800 and 1.8 is stored with the hit.
    const float ratio =
        target.CalculateCriticalDamage(attacker) * target.CalculateShipBossTypeCritDamageModifier(attacker);
    hit.SetDamage(ratio * hit.Damage);
    hit.CritDamageRatio = ratio;
}

float CappedBuffDamage(float damage, const BattleBuff& buff, const ShipObject& ship) {
    const float cap = ship.SkillManager().GetPassiveBuffDamageCap(&buff);
    // A cap of 1 or less means that no limit applies.
    return cap > 1 ? std::min(damage, cap) : damage;
}

float ReferenceValue(const skill_action_raw& row, const ShipObject& ship, Attr attr) {
    return attr == Attr::HP && !row.bool_param2 ? ship.GetRealMaxHp() : ship.GetShipAttribute(attr);
}
