// The count skills that an action changes, or that a condition or enhancement watches.
#pragma once

#include "battle/rules/lists.h"
#include "battle/rules/ship_object.h"

// Returns those with an id in the range, or all if either limit is 0. While a ship's skills are being created, it only
// has the earlier ones.
inline std::vector<BattleSkillData*> CountSkillsOf(const ShipObject& ship, int lowestId, int highestId) {
    return Where(ship.SkillManager().BattleSkills(), [=](const BattleSkillData* skill) {
        const int id = skill->Id();
        return skill->IsCount() && (lowestId == 0 || highestId == 0 || (id >= lowestId && id <= highestId));
    });
}
