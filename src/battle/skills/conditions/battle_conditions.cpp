// Conditions on what has just happened, on the state of the battle, and on chance.
#include "battle/skills/conditions/skill_condition_base.h"

namespace {

bool SkillConditionCurrentActionTurnCount(const Question& q) {
    const int lowest = q.row.int_param1, highest = q.row.int_param2;
    const bool isOfHost = q.row.int_param3 > 0;
    const auto passes = [=](const ShipObject& ship) {
        const int turns = ship.Data().CurrentActionTurnCount;
        return turns >= lowest && (highest <= 0 || turns <= highest);
    };
    return isOfHost ? q.host && passes(*q.host) : q.Keep(passes, false);
}

const ConditionFamily kBattleConditions{
    Condition(SkillConditionType::CheckCurrentActionTurnCount, SkillConditionCurrentActionTurnCount),
};

}  // namespace
