// The events that trigger passive skills.
#pragma once

#include <cstdint>

#include "battle/rules/battle_types.h"

// Skills with PassiveHas… react to no event: they provide values for formulas.
// clang-format off
enum class PassiveTriggerTiming {
    // Values follow from the position, and the explicit ones at every tenth name agree with the
    // count: PassiveTriggerOnTakenCriticalDamage is 9, the next is set to 10.
    PassiveTriggerNone, PassiveTriggerOnAttacked, PassiveTriggerOnDeadlyAttacked, PassiveTriggerOnTakenDirectDamaged,
    PassiveTriggerOnTakenDamaged, PassiveTriggerOnHitTarget, PassiveTriggerOnMadeDirectDamage,
    PassiveTriggerOnMadeDamage, PassiveTriggerOnMadeCriticalDamage, PassiveTriggerOnTakenCriticalDamage,
    PassiveTriggerOnRecoverHp = 10, PassiveTriggerOnHpChanged, PassiveTriggerOnDead, PassiveTriggerOnKillTarget,
    PassiveTriggerOnBuffAdded, PassiveTriggerOnBuffRemoved, PassiveTriggerOnCastBuff,
    // Holds the place of value 17. Without it, PassiveTriggerOnRoundBegin and
    // PassiveTriggerOnSelfTurnBegin would move to 17 and 18, while PassiveTriggerOnSelfTurnEnd
    // would stay at 20.
    DeprecatedPassiveTriggerOnBuffRemoved, PassiveTriggerOnRoundBegin, PassiveTriggerOnSelfTurnBegin,
    PassiveTriggerOnSelfTurnEnd = 20, PassiveTriggerOnTeammateTurnBegin, PassiveTriggerOnTeammateTurnEnd,
    PassiveTriggerOnEnemyTurnBegin, PassiveTriggerOnEnemyTurnEnd, PassiveTriggerOnTurnBegin, PassiveTriggerOnTurnEnd,
    // PassiveHasExtraDamage is 28, in the middle of the events, so a range of values cannot tell
    // the two kinds apart.
    PassiveTriggerOnRoundEnd, PassiveHasExtraDamage, PassiveTriggerOnTakenSkillDamage,
    PassiveTriggerOnBuffDurationEnd = 30, PassiveTriggerOnTeamHealed, PassiveTriggerOnRivalHealed,
    PassiveTriggerOnFirstKillThisRound, PassiveHasExtraHeal, PassiveHasExtraShield, PassiveTriggerOnCastBuffRemoved,
    PassiveTriggerOnSelfSkillEnd, PassiveTriggerOnTakenDmgBySkill, PassiveHasExtraBuffDuration,
    PassiveTriggerOnSelfSkillBegin = 40, PassiveTriggerOnAllyReceivedBuff, PassiveTriggerOnEnemyReceivedBuff,
    PassiveTriggerOnAllyDead, PassiveTriggerOnOnceAttackAction, PassiveTriggerOnAppointBuffTeammateAttacked,
    PassiveTriggerOnKillTargetByCriDamage, PassiveTriggerOnKillTargetByAppointBuff,
    PassiveTriggerOnSelfActionBarByReduce, PassiveTriggerOnRivalActionBarByAdd,
    PassiveTriggerOnRivalActionBarByReduce = 50, PassiveTriggerOnHealTeam, PassiveTriggerRemoveBuffResistBySkill,
    PassiveTriggerOnAllyRevive, PassiveTriggerOnRivalRevive, PassiveTriggerOnSelfRevive,
    PassiveTriggerOnBuffAddedByAlly, PassiveTriggerOnBuffAddedByEnemy, PassiveTriggerOnCalculateDamage,
    PassiveTriggerOnCounterAttackStart,
    // New timings belong after the last one, which is 62, so that the existing values stay the
    // same.
    PassiveTriggerOnGetExtraTurn = 60, PassiveTriggerOnSelfActionBarByAdd, PassiveTriggerOnAllyTakenSkillDamage
};
// clang-format on

// Details of the event that triggers a passive. Each may be missing.
struct PassiveMoment {
    SharedResult actionResult = nullptr;                     // result of the action that caused the event
    // Work that is put off until after the event must copy what it needs from here instead of
    // keeping the pointer.
    const AttackResultPerTarget* takenDamageInfo = nullptr;  // only valid during the event
    BattleBuff* relatedBuff = nullptr;
    // 0 stands for no mask, as null does for the pointers.
    uint64_t relatedMask = 0;
    ShipObject* sourceShip = nullptr;
};
