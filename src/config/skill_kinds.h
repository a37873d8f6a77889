// What kinds of skill, attack and damage the skill tables know.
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

// How a skill works on one target, by the colours of the two ships.
enum class BattleSkillStateOnTarget { Normal, Strong, Weak };
