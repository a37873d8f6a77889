// Tags for the effects of a buff on its ship. A set of tags is a bit mask.
#pragma once

#include <cstdint>

// clang-format off
enum class StateTagType {
    None, Buff, Debuff, CantRemove, Onfire, Flooding, Invisible, Chaos, Stuned, Provoke, TrueChaos, BlockActiveSkill,
    BlockPassiveSkill, BlockHeal, IgnoreDecreaseAction, Unkillable, BlockDamage, IgnoreShield, IgnoreBlockDamage,
    BlockBuff, BlockDebuff, CantTransfer, CantSteal, CantSpread, CantIncreaseDuration, CantDecreaseDuration,
    DecreaseAcc, DisasterSensitive, RemoveAfterAttacked, RemoveOnHit, RemoveOnCasterDead, Detonate, CantDecreaseMaxHp,
    IgnoreUnkillable = 36, IgnoreBlockBuff = 38, IgnoreBlockDebuff, SkipCalcDebuffHitRate, BlockRevive,
    CantIncreaseSkillCooldown, DecreaseAttack, DecreaseCrit, Acid, Demoralized, Freeze, PerfectInvisible,
    DisableUpdateSkillCd, IgnoreAnyAntiTag, DecreaseResist, IncreaseDef, AllyProtection, AddAttackPower, ReboundDamage,
    NotTriggeredAttackTalentTreeExtraDamageSkill, Taunt = 59
};
// clang-format on

constexpr uint64_t ToStateTagMask(StateTagType tag) { return uint64_t{1} << (static_cast<int>(tag) & 63); }
