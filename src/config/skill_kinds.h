// Types of skills, attacks and damage in the skill tables.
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

// Effectiveness of a skill against a target, depending on the colours of both ships.
enum class BattleSkillStateOnTarget { Normal, Strong, Weak };
