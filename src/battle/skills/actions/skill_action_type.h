// Values of the column `type` in action rows.
#pragma once

#include "base/names.h"

// Action rows refer to these values by number, and the explicit numbers agree with a count from 0:
// ClearHiddenBuff is 6, HealOrDmgByHp 9 and HealOrDmgByCurHp 10. A new type therefore belongs at
// the end, after SetMultipleByTargetByBuff, which is 85. A name inserted in the middle shifts
// those behind it up to the next explicit number, where two names then share a value: one more
// name after StealBuff would make HealOrDmgByHp 10 as well. Types are tied to the code that
// carries them out in tables of Action entries, such as kSkillStateActions.
ENUM(SkillActionType, NormalAttack, DirectlyDamage, AddBuff, RemoveBuff, StealBuff, AddHiddenBuff, ClearHiddenBuff,
     ChangeActionBar, HealOrDmg, HealOrDmgByHp, HealOrDmgByCurHp = 10, HealOrDmgByKillMade, HealOrDmgByDmgMade,
     UnionTeammateAttack, ChangeSkillCd, UseSelfActiveSkill, UseActiveSkill, ReviveTarget, ChangeBuffDuration,
     ExtraTurn, PlayEffect = 20, ChangeWeather, AddShield, AddShieldByDmgMade, CombatItemAttack, RandomAction,
     ResetSkillCooldown, PutSkillOnCooldown, CounterAttack, HealTarget, SetMultipleBySurvivor = 30, SetMultipleByDead,
     SetMultipleByBuff, ResetMultipleValue, HealOrDmgBySkillDmgMade, DecreaseMaxHpBySkillDmgMade,
     DecreaseMaxHpByDmgMade, DecreaseMaxHpByMaxHp, SetMultipleByDispelBuff, SetMultipleByCriticalTargets,
     TransferSelfBuffToTargets = 40, TransferTeamBuffToTargets, SpreadBuffToTeammates, SetMultipleByKilled,
     ChangeActionBarByDmgTaken, SummonWarship, InstantKill, AddBaseAttr, RemoveOtherBuffs, AddPassiveToTarget,
     SetMultipleByAddBuff = 50, SetMultipleByResistedBuff, AddDmgResByAttacker, ExtraDamageAfterAttack,
     ChangeActionBarByAttackType, AddActionRandomAddBuff, StealActionBar, ChangeCountValue, SetCountValue,
     SetMultipleByCount, AddShieldBySkillDamMade = 60, SetMultipleByTransferBuff, ReduceActionBarByReduced,
     AddActionBarByEmenyAdded, SetMultipleByTurnMeterReduced, DirectlyDamageByBurn, SetMultipleBySkillCooldown,
     SetMultipleByPutSkillCooldown, ChangeCountValueByHpCritical, IncreaseMaxHpByHeal, DirectlyDamageByAcid = 70,
     SetForbidSkill, ClearForbidSkill, ChangeCountValueByColor, SetMultipleByLostMaxHp, PlayAvatarAnim, IncreaseShield,
     HealToAllyMax, FixDamageAndIgnoreAll, ExchangeHp, DamageByLostHp = 80, DecreaseMaxHpByTriggerDmg,
     AddShieldByTriggerDmg, DecreaseMaxHpDirect, SetMultipleByShipBasic, SetMultipleByTargetByBuff)
