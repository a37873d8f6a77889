// Finds a ship's count skills: passive skills with a counter that actions change.
#pragma once

#include "battle/rules/lists.h"
#include "battle/rules/ship_object.h"

// Returns the count skills with ids from lowestId to highestId, or all count skills if either id is 0.
inline std::vector<BattleSkillData*> CountSkillsOf(const ShipObject& ship, int lowestId, int highestId) {
    return Where(ship.SkillManager().BattleSkills(), [=](const BattleSkillData* skill) {
        const int id = skill->Id();
        return skill->IsCount() && (lowestId == 0 || highestId == 0 || (id >= lowestId && id <= highestId));
    });
}
