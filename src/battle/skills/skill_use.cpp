/*
 * Holds the state of one use of a skill: its request, its result, its damage multipliers and the
 * colour outcome per target. TryTriggerSkillState rolls that outcome for a target,
 * UpdateHostSkillState then sums it up for the host, and the getters read what was recorded.
 */
#include "battle/skills/skill_use.h"

#include "battle/battle.h"

SkillUse::SkillUse(BattleSkillData& skill, SkillUseRequest request)
    : skill(skill), request(std::move(request)), result(std::make_shared<SkillActionResult>(&skill)) {}

void SkillUse::ResetAllSkillStatesAndValues() {
    ResetSkillState();
    ResetMultipleValue();
}

float SkillUse::GetSkillDamageForCurrentTarget(ShipObject& target) const {
    constexpr int kOfCaster = 1000, kOfTarget = 2000;
    const std::vector<int32_t>& bases = skill.Row().damage_base;
    const std::vector<float>& percents = skill.DamagePercentBase();
    float sum = 0;
    // A base of 1000 + n reads attribute n of the caster, and 2000 + n that of the target. With
    // bases {1003, 2005}, percents {1.5} and attributes of 200 and 50, the sum is 200 * 1.5 + 50 *
    // 1 = 350. Without a caster its terms are 0.
    for (size_t i = 0; i < bases.size(); ++i) {
        float value = 0;
        if (bases[i] >= kOfTarget) {
            const auto attr = Attr(bases[i] - kOfTarget);
            value = target.GetShipAttribute(attr);
            const float resistance = target.GetShipAttribute(Attr::BATTLE_RES_DMG_BY_MAX_HP);
            // Only damage based on the target's HP is reduced: 1000 HP at a resistance of 0.3
            // count as 700.
            if (attr == Attr::HP && resistance > 0.01f) value *= 1 - resistance;
        } else if (const ShipObject* caster = skill.SkillCaster()) {
            value = caster->GetShipAttribute(Attr(bases[i] - kOfCaster));
        }
        sum += value * (i < percents.size() ? percents[i] : 1);
    }
    BattleSkillManager* manager = skill.SkillManager();
    const float extra = manager ? manager->GetPassiveExtraDamagePercentForCurrentTarget(&target, &skill) : 0;
    // The bonuses multiply: an upgrade of 0.2, an extra of 0.1 and a MultipleValue of 2 give 1.2 *
    // 1.1 * 2 = 2.64 times the sum, if the other factors are 1.
    return sum * ((1 + skill.GetDamagePercentUpgrade()) * request.skillDamageModifier) * (1 + extra) * MultipleValue *
           GetMultipleValueByTarget(&target);
}

float SkillUse::GetMultipleValueByTarget(const ShipObject* ship) const {
    const float* value = mMultipleValueByTarget.Find(ship);
    return value ? *value : 1;
}

void SkillUse::ResetMultipleValue() {
    MultipleValue = 1;
    mMultipleValueByTarget.clear();
}

BattleSkillStateOnTarget SkillUse::TryTriggerSkillState(ShipObject* target) {
    using enum BattleSkillStateOnTarget;
    const ShipObject* host = skill.HostShip();
    if (!host || !target) return Normal;
    auto state = Normal;
    const ShipColorAgainstEffectType relation = host->ColorAgainst(*target);
    if (relation == ShipColorAgainstEffectType::ColorEffectWeak) {
        if (Roll() <= SystemConfig::AffinityDisadvantageWeakHitRate) state = Weak;
    } else if (relation == ShipColorAgainstEffectType::ColorEffectStrong) {
        if (Roll() <= SystemConfig::AffinityAdvantageStrongHitRate) state = Strong;
    }
    if (state == Weak) skill.HasHitWeakly = true;
    // Nothing is recorded until the skill's first weak hit, so an earlier Strong is returned to
    // the caller but reads as Normal later. Afterwards every outcome is stored and replaces the
    // target's previous one.
    if (skill.HasHitWeakly) mStates.Of(target) = state;
    return state;
}

void SkillUse::UpdateHostSkillState() {
    using enum BattleSkillStateOnTarget;
    if (!skill.HasHitWeakly) return;
    // Computed before Of can add the host's entry. One weak target is enough to mark the host as
    // Weak.
    const bool wasWeak = std::ranges::any_of(mStates, [](const auto& entry) { return entry.second == Weak; });
    mStates.Of(skill.HostShip()) = wasWeak ? Weak : Normal;
}

BattleSkillStateOnTarget SkillUse::GetCurrentSkillState(const ShipObject* target) const {
    const auto* state = mStates.Find(target);
    return state ? *state : BattleSkillStateOnTarget::Normal;
}

bool SkillUse::CheckCurrentSkillStateIsWeak(const ShipObject* target, bool ignoreWeakState) const {
    return !ignoreWeakState && GetCurrentSkillState(target) == BattleSkillStateOnTarget::Weak;
}
