// Turns the target setting of a skill or a component into ships.
#pragma once

#include "battle/rules/battle_types.h"

// Those that give nobody here are resolved by a component from the one before it, or by a passive from its moment.
// clang-format off
enum class TargetType {
    InheritSkillInfo, Self, SpecifiedEnemyAndRandom, AllEnemy, SpecifiedTeammateAndRandom,
    SpecifiedTeammateAndRandomExceptSelf, AllTeammate, AllTeammateExceptSelf, SpecifiedDeadTeammateAndRandom,
    AllDeadTeammate,
    SpecifiedDeadEnemyAndRandom = 10, AllDeadEnemy, AllOnBattleField, AllOnBattleFieldExceptSelf, AllDeadOnBattleField,
    DamageSource, RandomEnemy, RandomTeammate, InheritLastComponent, HitTarget,
    LastComponentActionTarget = 20, HitTargetInCurrentSkill, CriticalHitTargetInCurrentSkill,
    LastComponentTargetsTeammateExceptTarget, BuffHitTarget, DebuffHitTarget, BuffSource, BuffRemovedTarget,
    AllTeammateWithDead, RandomInTeammateWithDead,
    TriggerSustainBuffOnTeammate = 30, SourceIsWhereReduceActionBar, SourceInEnemyWhereReduceActionBar,
    EnemiesWhereHpbelowOneValue, AllDeadTeammateExceptSelft, ShipSource
};
// clang-format on

enum class BattleSkillAttackRangeType { None, SingleTarget, MultiTarget, UnionAttack };

namespace SkillTargetSelector {

// Those that may be chosen. Invisible enemies only when no other is left.
Ships FindPossibleTargets(TargetType targetType, ShipObject& hostShip, bool ignoreInvisible);

// Those that it acts on; without noRepeatTarget a ship may come several times. Nobody without a host.
Ships FindSelectedTargets(TargetType targetType, int randomCount, bool noRepeatTarget, ShipObject* hostShip,
                          ShipObject* selectedTarget);
Ships FindSelectedTargetsWithSkillData(ShipObject* hostShip, const BattleSkillData& skill, ShipObject* selectedTarget);
Ships FindSelectedTargetsWithComponentData(ShipObject* hostShip, const ShipSkillComponent& component,
                                           ShipObject* selectedTarget);

void AddRandomTargetFromGroup(const ShipObject* hostShip, Ships& selectedTargets, Ships candidates, int randomCount,
                              bool exceptSelf, bool aliveShip, bool noRepeat);

bool IsChosen(TargetType targetType);  // else the setting alone says on whom it acts
bool IsMultiTarget(TargetType targetType, int randomCount);
BattleSkillAttackRangeType MergeAttackType(BattleSkillAttackRangeType type1, BattleSkillAttackRangeType type2,
                                           bool isMultiTarget);

}  // namespace SkillTargetSelector
