#pragma once

#include "battle/rules/battle_types.h"

// Values of the column `skill_target` in the rows of skills and components.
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

// If the skill targets only enemies, returns invisible ones only if ignoreInvisible is set or no other is alive.
Ships FindPossibleTargets(TargetType targetType, ShipObject& hostShip, bool ignoreInvisible);

// Returns the affected ships, possibly with duplicates unless noRepeatTarget is set. Returns none if the skill has no
// owner.
Ships FindSelectedTargets(TargetType targetType, int randomCount, bool noRepeatTarget, ShipObject* hostShip,
                          ShipObject* selectedTarget);
Ships FindSelectedTargetsWithSkillData(ShipObject* hostShip, const BattleSkillData& skill, ShipObject* selectedTarget);
Ships FindSelectedTargetsWithComponentData(ShipObject* hostShip, const ShipSkillComponent& component,
                                           ShipObject* selectedTarget);

void AddRandomTargetFromGroup(const ShipObject* hostShip, Ships& selectedTargets, Ships candidates, int randomCount,
                              bool exceptSelf, bool aliveShip, bool noRepeat);

bool IsChosen(TargetType targetType);  // returns whether a target must be selected before the skill is used
bool IsMultiTarget(TargetType targetType, int randomCount);
BattleSkillAttackRangeType MergeAttackType(BattleSkillAttackRangeType type1, BattleSkillAttackRangeType type2,
                                           bool isMultiTarget);

}  // namespace SkillTargetSelector
