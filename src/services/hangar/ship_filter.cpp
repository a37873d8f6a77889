/*
 * Removes ships from a list unless one of the chosen values fits them. FilterShips asks
 * PassesFilter about each ship, which converts a table value to the number used by the filter
 * window, or searches the ship's skills for halos and buffs. Values of one kind are alternatives,
 * while successive calls with different kinds narrow the same list further.
 */
#include "services/hangar/ship_filter.h"

#include <algorithm>

#include "battle/skills/actions/skill_action_type.h"
#include "config/buff_info_raw.h"
#include "config/change_attributes_raw.h"
#include "config/ship_info_raw.h"
#include "config/skill_action_raw.h"
#include "config/skill_aura_raw.h"
#include "config/skill_component_raw.h"

namespace {

bool IsChosen(const std::vector<int>& values, int value) { return std::ranges::count(values, value) > 0; }

bool HasChosenHalo(const ShipSkillData& skill, const std::vector<int>& kinds) {
    // Stays null for a skill that is no aura or whose row is missing; such a skill never matches.
    const skill_aura_raw* aura = skill.IsAuraSkill() ? skill_aura_raw::GetData(skill.SkillRawData()->aura_id) : nullptr;
    return aura && std::ranges::any_of(aura->arua_effect, [&](int id) {
               const change_attributes_raw* effect = change_attributes_raw::GetData(id);
               return effect && IsChosen(kinds, GetHaloKind(effect->attributes_id));
           });
}

// Follows the tables from the skill to its components, their actions and the buff of each action.
// Missing rows are skipped, and the first suitable buff ends the search.
bool AddsChosenBuff(const ShipSkillData& skill, const std::vector<int>& values) {
    for (const int componentId : skill.SkillComponent()) {
        const skill_component_raw* component = skill_component_raw::GetData(componentId);
        if (!component) continue;
        for (const int actionId : component->skill_action) {
            const skill_action_raw* action = skill_action_raw::GetData(actionId);
            if (!action) continue;
            const auto type = static_cast<SkillActionType>(action->type);
            // int_param1 is read as a buff id only for these two types of action.
            if (type != SkillActionType::AddBuff && type != SkillActionType::AddShield) continue;
            const buff_info_raw* buff = buff_info_raw::GetData(action->int_param1);
            if (buff && CheckBuffAvailable(*buff, values)) return true;
        }
    }
    return false;
}

bool PassesFilter(const ShipItemData& ship, ShipFilterKind kind, const std::vector<int>& values) {
    const ship_info_raw& row = *ship.ShipInfoRaw();
    // One matching skill is enough for the ship to pass.
    const auto anySkill = [&](auto has) {
        return std::ranges::any_of(ship.Skills(), [&](const auto& skill) { return has(*skill, values); });
    };
    switch (kind) {
        // Ranks up to 2 share entry 0; rank 3 gives 1 and rank 5 gives 3.
        case ShipFilterKind::Rank: return IsChosen(values, std::max(0, ship.LevelRankAttribute().Rank() - 2));
        case ShipFilterKind::Rarity: return IsChosen(values, ship.Rarity() - 1);
        case ShipFilterKind::Color: return IsChosen(values, row.color_type - 1);
        // Unlike rarity and colour, the tag is compared without subtracting 1.
        case ShipFilterKind::Tag: return IsChosen(values, row.tag);
        // Nation 1 gives 0 and nation 7 gives 6. Nation 8 would give 7, so it is set to 6
        // explicitly.
        case ShipFilterKind::Nation:
            // Nations 7 and 8 share an entry of the filter window.
            return IsChosen(values, row.nation == 8 ? 6 : row.nation - 1);
        case ShipFilterKind::Halo: return anySkill(HasChosenHalo);
        case ShipFilterKind::Buff: return anySkill(AddsChosenBuff);
    }
    return false;
}

}  // namespace

void FilterShips(ShipItemList& ships, ShipFilterKind kind, const std::vector<int>& values) {
    // Without the check for empty values, IsChosen would be false for every ship and the list
    // would be emptied.
    if (!values.empty()) std::erase_if(ships, [&](const auto& ship) { return !PassesFilter(*ship, kind, values); });
}

// Three attributes have fixed numbers, and the others use their enum value. HasChosenHalo compares
// the result with the chosen values, so a change here must match the entries of the filter window.
int GetHaloKind(int attributeId) {
    switch (const EnumShipInfoAttr attribute = Attributes::IntToEnum(attributeId)) {
        case EnumShipInfoAttr::CRIT: return 4;
        case EnumShipInfoAttr::ACC_DEBUFF: return 5;
        case EnumShipInfoAttr::EVA_DEBUFF: return 6;
        default: return static_cast<int>(attribute);
    }
}

bool CheckBuffAvailable(const buff_info_raw& buff, const std::vector<int>& values) {
    // A nonzero overlap_type decides alone, and the icon is not looked at.
    if (buff.overlap_type != 0) return IsChosen(values, buff.overlap_type);
    using enum ShipSpecialBuffType;
    // Buffs without an overlap_type are recognised by their icon: "Burn01" passes only if 1081 is
    // among the values. Renaming an enumerator therefore breaks the match.
    for (const ShipSpecialBuffType special : {ContinuousHeal01, ContinuousHeal02, Burn01, Burn02, Detonate})
        if (buff.icon == EnumName(special)) return IsChosen(values, static_cast<int>(special));
    return false;
}
