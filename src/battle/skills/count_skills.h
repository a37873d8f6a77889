// The count skills that an action changes, or that a condition or an enhancement watches.
#pragma once

#include "battle/rules/lists.h"
#include "battle/rules/ship_object.h"

// Those with an id from the lowest to the highest; all of them when either is 0. While a ship's skills are being made,
// it has only the earlier ones.
inline std::vector<BattleSkillData*> CountSkillsOf(const ShipObject& ship, int lowestId, int highestId) {
    return Where(ship.SkillManager().BattleSkills(), [=](const BattleSkillData* skill) {
        const int id = skill->Id();
        return skill->IsCount() && (lowestId == 0 || highestId == 0 || (id >= lowestId && id <= highestId));
    });
}
