// Types of skills, attacks and damage.
#pragma once

enum class BattleSkillType { ActiveSkill, PassiveSkill, Aura, Count };

enum class AttackType { AtNone, AtGun, AtTorpedo, AtAirstrike, AtMissile };

enum class DamageType {
    DtNone,
    DtExplosion,
    DtPenetration,
    DtTorpedo,
    DtEnergy,
    DtDetonate,
    DtOnFire,
    DtFlooding,
    DtHeal,
    DtLifeSteal,
    DtAcid
};

enum class SkillNatureType { NtNone, NtFromSkill, NtFromOther };

// Effectiveness of a skill against the colour of the target.
enum class BattleSkillStateOnTarget { Normal, Strong, Weak };
