// Values of the column `type` in condition rows.
#pragma once

#include "base/names.h"

// Lists the kinds of condition; CreateSkillCondition casts the number in a row straight to this
// type, so position decides meaning. Names without a number continue from the one before:
// CheckWeather is 14, four places after MadeBuffAdded = 10. Inserting or removing a name in the
// middle would shift its successors up to the next explicit number, and existing rows would then
// select other conditions.
ENUM(SkillConditionType, OnAttacked, AttrCheck, AttrCompare, TriggerRate, TriggerRate1InSkillInfo,
     TriggerRate2InSkillInfo, MadeKill, MadeDamage, MadeCritical, MadeBuffRemoved, MadeBuffAdded = 10, BuffCheck,
     CheckCurrentHp, CheckLastComponentCondition, CheckWeather, MinAttr, MaxAttr, SpecifiedShipInTeam, MadeHit,
     IsCurrentActing, CheckTargetShipType = 20, CheckCurrentActingShip, CheckTime, CheckCurrentSkillState,
     CheckCurrentActionTurnCount, CheckTeamAliveCount, CheckTeamDeadCount, CheckRelatedBuff, CheckIsFirstTimeHit,
     CheckSkillDamageMade, CheckDamageReceivedBySkill = 30, CheckRelatedBuffExcepts, CheckIsAoeAttack,
     CheckTargetEnemyType, CheckIsDefaultSkill, SelfBuffCheck, CheckCountValue, CheckCurrentHpChange,
     CheckTeamHasRelatedPasssive, CheckTeamBuffShip, CheckSummonCount = 40, CheckSkillCooldown, CheckTeamSummonCount,
     MadeKillAndSummonGroup, CheckTeamNoBuffShip, MaskCheck, CheckLastComponentHaveTargets,
     CheckIsFirstAttackWithCondition, CheckTargetHasRelatedBuff, AttrWithRank, EnemyAttrCompare = 50, CheckInExtraTurn,
     MadeKillInSkill, CheckTargetShipBasic)
