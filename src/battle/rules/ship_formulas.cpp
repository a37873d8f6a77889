// Formulas between two ships, such as damage factors, hit rates and chances of buffs.
#include "battle/battle.h"

using LocalGlobalDefine::CalcModifierAndRes;

namespace {

// Finds the attribute by its distance from the first one, so the attributes of a series must stay
// next to each other in Attr, in the order of the kinds. Kind 2 reads the second attribute after
// the first. Inserting a value within a series would shift the lookups without any error. A
// negative kind gives the fallback.
float AttributeOfKind(const ShipObject& ship, Attr first, int kind, float otherwise) {
    return kind < 0 ? otherwise : ship.GetShipAttribute(Attr(static_cast<int>(first) + kind));
}

// Converts an enum value from 1 to 4 to an index from 0 to 3. Returns -1 for other values.
template <class Enum>
int OneOfFour(Enum value) {
    // For example, 3 becomes 2, while 0 and 5 become -1 and lead to the fallback in
    // AttributeOfKind.
    const int number = static_cast<int>(value);
    return number >= 1 && number <= 4 ? number - 1 : -1;
}

// Sw takes index 4 whatever its enum value is, so a series by ship type needs five attributes in a
// row, while the other series need four.
int KindOfShip(ShipType type) { return type == ShipType::Sw ? 4 : OneOfFour(type); }

// Without an attacker, the modifier is 1.
float AttributeOrOne(const ShipObject* attacker, Attr attr) { return attacker ? attacker->GetShipAttribute(attr) : 1; }

}  // namespace

float ShipObject::GetShipTypeDmgModifier(ShipType type) const {
    return AttributeOfKind(*this, Attr::DMG_DD_MODIFIER, KindOfShip(type), 1);
}

// The fallback is 0 for resistances but 1 for modifiers, here and in the pairs below.
float ShipObject::GetShipTypeDmgResModifier(ShipType type) const {
    return AttributeOfKind(*this, Attr::DMG_RES_DD_MODIFIER, KindOfShip(type), 0);
}

// Fire, flooding and healing have attributes of their own outside the series, so they must be
// checked before the lookup by index.
float ShipObject::GetDamageTypeDmgModifier(DamageType type) const {
    if (type == DamageType::DtOnFire) return GetShipAttribute(Attr::DMG_FIRE_MODIFIER);
    if (type == DamageType::DtFlooding) return GetShipAttribute(Attr::DMG_FLOOD_MODIFIER);
    if (type == DamageType::DtHeal) return GetShipAttribute(Attr::HEAL_MODIFIER);
    return AttributeOfKind(*this, Attr::DMG_EXPLOSIVE_MODIFIER, OneOfFour(type), 1);
}

float ShipObject::GetDamageTypeDmgResModifier(DamageType type) const {
    if (type == DamageType::DtOnFire) return GetShipAttribute(Attr::DMG_RES_FIRE_MODIFIER);
    if (type == DamageType::DtFlooding) return GetShipAttribute(Attr::DMG_RES_FLOOD_MODIFIER);
    if (type == DamageType::DtHeal) return GetShipAttribute(Attr::HEAL_RES_MODIFIER);
    return AttributeOfKind(*this, Attr::DMG_RES_EXPLOSIVE_MODIFIER, OneOfFour(type), 0);
}

float ShipObject::GetDamageTypeCritModifier(DamageType type) const {
    return AttributeOfKind(*this, Attr::CRIT_EXPLOSIVE_MODIFIER, OneOfFour(type), 0);
}

float ShipObject::GetDamageTypeCritResModifier(DamageType type) const {
    return AttributeOfKind(*this, Attr::CRIT_RES_EXPLOSIVE_MODIFIER, OneOfFour(type), 0);
}

float ShipObject::GetColorTypeDmgModifier(ShipColorType color) const {
    return AttributeOfKind(*this, Attr::DMG_COLOR_1_MODIFIER, OneOfFour(color), 1);
}

float ShipObject::GetColorTypeDmgResModifier(ShipColorType color) const {
    return AttributeOfKind(*this, Attr::DMG_RES_COLOR_1_MODIFIER, OneOfFour(color), 0);
}

// Only damage from skills has a modifier of its own.
float ShipObject::GetNatureTypeDmgModifier(SkillNatureType type) const {
    return type == SkillNatureType::NtFromSkill ? GetShipAttribute(Attr::DMG_MODIFIER_FROM_SKILL) : 1;
}

float ShipObject::GetNatureTypeDmgResModifier(SkillNatureType type) const {
    return type == SkillNatureType::NtFromSkill ? GetShipAttribute(Attr::DMG_MODIFIER_RES_FROM_SKILL) : 0;
}

// The attribute belongs to the attacking ship, while isBoss describes its target.
float ShipObject::GetBossTypeDmgModifier(bool isBoss) const {
    return GetShipAttribute(isBoss ? Attr::DMG_BOSS_MODIFIER : Attr::DMG_NON_BOSS_MODIFIER);
}

float ShipObject::GetBossTypeCritDmgModifier(bool isBoss) const {
    return GetShipAttribute(isBoss ? Attr::CRIT_DMG_BOSS_MODIFIER : Attr::CRIT_DMG_NON_BOSS_MODIFIER);
}

// The fallback is 0, because GetAccuracy adds this value to 1.
float ShipObject::GetAttackTypeAccModifier(AttackType type) const {
    return AttributeOfKind(*this, Attr::ACC_GUN_MODIFIER, OneOfFour(type), 0);
}

float ShipObject::GetDamageTypeEvaModifier(AttackType type) const {
    return AttributeOfKind(*this, Attr::EVA_GUN_MODIFIER, OneOfFour(type), 0);
}

// The modifier is relative: an accuracy of 0.8 with a modifier of 0.25 gives 0.8 * 1.25 = 1.
float ShipObject::GetAccuracy(AttackType type) const {
    return GetShipAttribute(Attr::ACCURACY) * (1 + GetAttackTypeAccModifier(type));
}

// Returns the share of hits that are not evaded, so a higher result means a ship that is easier to
// hit. EVADE 0.2 and a modifier of 0.1 give 0.8 * 0.9 = 0.72.
float ShipObject::GetEvade(AttackType type) const {
    return (1 - GetShipAttribute(Attr::EVADE)) * (1 - GetDamageTypeEvaModifier(type));
}

// This and the following methods are called on the target. The target's own type selects the
// attribute on both sides: the attacker's modifier against this type and the target's resistance.
float ShipObject::CalculateShipTypeDamageModifier(const ShipObject* attacker) const {
    const auto type = ShipType(Row().ship_type);
    return CalcModifierAndRes(attacker ? attacker->GetShipTypeDmgModifier(type) : 1, GetShipTypeDmgResModifier(type));
}

// Here the type comes from the hit, not from the target.
float ShipObject::CalculateDamageTypeDamageModifier(DamageType type, const ShipObject* attacker) const {
    return CalcModifierAndRes(attacker ? attacker->GetDamageTypeDmgModifier(type) : 1,
                              GetDamageTypeDmgResModifier(type));
}

float ShipObject::CalculateNatureTypeDamageModifier(SkillNatureType type, const ShipObject* attacker) const {
    return CalcModifierAndRes(attacker ? attacker->GetNatureTypeDmgModifier(type) : 1,
                              GetNatureTypeDmgResModifier(type));
}

float ShipObject::CalculateShipColorTypeDamageModifier(const ShipObject* attacker) const {
    const auto color = ShipColorType(Row().color_type);
    return CalcModifierAndRes(attacker ? attacker->GetColorTypeDmgModifier(color) : 1,
                              GetColorTypeDmgResModifier(color));
}

// Bosses have no matching resistance, so the attacker's modifier is the whole result.
float ShipObject::CalculateShipBossTypeDamageModifier(const ShipObject* attacker) const {
    return attacker ? attacker->GetBossTypeDmgModifier(mShipData.IsBoss()) : 1;
}

float ShipObject::CalculateDamageModifier(const ShipObject* attacker) const {
    return CalcModifierAndRes(AttributeOrOne(attacker, Attr::DMG_MODIFIER), GetShipAttribute(Attr::DMG_RES_MODIFIER));
}

float ShipObject::CalculateDamageModifierForBless(const ShipObject* attacker) const {
    return CalcModifierAndRes(AttributeOrOne(attacker, Attr::DMG_MODIFIER_BLESS),
                              GetShipAttribute(Attr::DMG_MODIFIER_RES_BLESS));
}

// Without an attacker, the rate starts from 1 and only this ship's resistance can lower it.
float ShipObject::CalculateCriticalRate(const ShipObject* attacker, bool ignoreCritRes) const {
    return CalcModifierAndRes(attacker ? attacker->GetCrit() : 1, ignoreCritRes ? 0 : GetCritRes());
}

float ShipObject::CalculateCriticalDamage(const ShipObject* attacker) const {
    return CalcModifierAndRes(attacker ? attacker->GetCritDmg() : 1, GetCritDmgRes());
}

float ShipObject::CalculateShipBossTypeCritDamageModifier(const ShipObject* attacker) const {
    return attacker ? attacker->GetBossTypeCritDmgModifier(mShipData.IsBoss()) : 1;
}

// The fixed rate replaces only the accuracy, so the target can still evade. With accuracy 1 and
// GetEvade 0.72, the rate is 0.72. The product isn't limited to 1.
float ShipObject::CalculateHitRate(AttackType type, const ShipObject* attacker, float fixedRate) const {
    return type == AttackType::AtNone ? 0 : (attacker ? attacker->GetAccuracy(type) : fixedRate) * GetEvade(type);
}

// The roles are swapped: the defending ship's ANTIAIR is the modifier, and the attacker's
// AIR_EVADE is the resistance.
float ShipObject::CalculatePlaneDropRate(const ShipObject* attacker) const {
    return CalcModifierAndRes(GetShipAttribute(Attr::ANTIAIR),
                              attacker ? attacker->GetShipAttribute(Attr::AIR_EVADE) : 0) *
           SystemConfig::BattleAntiAirModifier;
}

float ShipObject::CalculateBuffHit(const ShipObject* caster, bool isBuff) const {
    // A ship's effects on itself succeed without any check, even debuffs.
    if (caster == this) return 1;
    if (isBuff) return CalcModifierAndRes(AttributeOrOne(caster, Attr::ACC_BUFF), GetShipAttribute(Attr::EVA_BUFF));
    // Each side can weaken the other's value: the caster ignores part of the resistance, and this
    // ship ignores part of the accuracy. Both stop at 0 separately, so a resistance of 0.3 against
    // an ignored 0.5 gives 0, and the surplus 0.2 doesn't improve the accuracy.
    float resistance = GetShipAttribute(Attr::EVA_DEBUFF);
    if (caster) resistance = std::max(0.0f, resistance - caster->GetShipAttribute(Attr::EVA_DEBUFF_IGNORE));
    const float accuracy =
        std::max(0.0f, AttributeOrOne(caster, Attr::ACC_DEBUFF) - GetShipAttribute(Attr::ACC_DEBUFF_IGNORE));
    return LocalGlobalDefine::CalcDebuffAccAndRes(accuracy, resistance);
}

bool ShipObject::CalculateBuffReceive(const ShipObject* caster, bool isBuff) const {
    const float chance = CalculateBuffHit(caster, isBuff);
    // Rolls only if the outcome is open. A chance of 0 fails even if the roll is 0.
    return chance > 0 && (chance >= 1 || Roll() <= chance);
}

// The reductions multiply. With DEFENSE 200 and 0.25 ignored, the defence is 150. If this leaves
// 0.8 of a hit of 100, an area resistance of 0.1 makes it 72, and a resistance of 0.5 against this
// attacker makes it 36.
float ShipObject::CalculateTokenDamage(const DamageInfo& hit, const ShipObject* attacker) const {
    // Skips the area and attacker resistances too, not only the defence.
    if (hit.IsIgnoreTargetDef) return hit.Damage;
    const float ignored = attacker ? attacker->GetShipAttribute(Attr::BATTLE_IGNORE_DEFENSE) : 0;
    // Ignoring more than all of the defence counts as a defence of 0, not a negative one.
    const float defense = GetShipAttribute(Attr::DEFENSE) * std::max(0.0f, 1 - ignored);
    float damage = LocalGlobalDefine::CalcReducedDamagePercentByDef(defense) * hit.Damage;
    if (hit.IsAoe) damage *= 1 - GetShipAttribute(Attr::AOE_DMG_RES_MODIFIER);
    if (const float* resistance = DamageResByAttacker.Find(attacker)) damage *= 1 - *resistance;
    return damage;
}
