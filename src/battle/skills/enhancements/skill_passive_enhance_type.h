// Values of the column `type` in enhancement rows.
#pragma once

#include "base/names.h"

// Rows store these values as numbers, so the position of a name matters: add new ones at the end
// and do not move or remove any. The explicit values agree with the count, as PassiveSetBuffDmgCap
// is 9 and the next name is set to 10. A type can only be created once a family registers it;
// otherwise Make logs errors and returns null.
ENUM(SkillPassiveEnhanceType, PassiveAddStateTag, PassiveAddAntiStateTag, PassiveAddAttr, PassiveAddAttrByCurHp,
     PassiveAddAttrMultiSkillLvl, PassiveAddExtraDamage, PassiveAddAttrByBuffCount, PassiveAddAttrByShipCount,
     PassiveAddAttrByTurn, PassiveSetBuffDmgCap, PassiveAddAttrByTeamBuffs = 10, PassiveAddAttrByAnother,
     PassiveAddAttrByKillTarget, PassiveAddAttrByAnyBuff, PassiveAddAttrByNoSkillInCd, PassiveAddExtraHeal,
     PassiveAddExtraShield, PassiveAddAttrByAddedBuff, PassiveAddExtraBuffDuration,
     PassiveAddExtraDamageForDefaultSkill, PassiveAddExtraDamageByKillTarget = 20, PassiveShareFinalDamage,
     PassiveShareDamage, PassiveAddActionBarOnAllyCritAttacked, PassiveAddDebuffTriggerRate,
     PassiveAddDebuffTriggerRateExcept, PassiveAddActionBarByHpLowerThanValue, PassiveAddAttrByCastBuff,
     PassiveAddAttrByUseSkill, PassiveChangeReceivedDmgByAttacker, PassiveAddAttrForAlly = 30,
     PassiveAddAttrBySkillCount, PassiveAddStateTagBySkillCount, PassiveChanceAntiStateTag, PassiveAddExtraAura,
     PassiveDecayEnemyAura, PassiveAddAttrByMinSkillCount, PassiveAddAttrForAllyByBuff,
     PassiveAddAttrBySkillCountWithCd, PassiveAddExtraDamageByTargetBuffCount, PassiveAddExtraDamageByShield = 40)
