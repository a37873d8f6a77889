#include "config/skill_uprade_raw.h"

#include "config/l_ship_skills_raw.h"
#include "config/loc.h"

std::string skill_uprade_raw::GetDescription() const {
    const auto describe = [](const char* key, const std::string& gain) {
        return Loc<l_ship_skills_raw>(key) + " " + gain;
    };
    if (damage_add > 0) return describe("LOC_DAMAGE_ADD", Format("+{0:P0}", damage_add));
    if (CD_reduce > 0) return describe("LOC_CD_REDUCE", Format("-{0}", CD_reduce));
    if (trigger_probability_add > 0)
        return describe("LOC_TRIGGER_PROBABILITY_ADD", Format("+{0:P0}", trigger_probability_add));
    if (heal_add > 0) return describe("LOC_HEAL_ADD", Format("+{0:P0}", heal_add));
    if (shield_add > 0) return describe("LOC_SHIELD_ADD", Format("+{0:P0}", shield_add));
    return " ";
}
