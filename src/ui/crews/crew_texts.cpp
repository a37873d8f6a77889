/*
 * Turns the numeric ids of nations, slots and sets into localized names and icon paths, by lookup
 * or by appending the number to a fixed key or path. The functions keep no state.
 */
#include "ui/crews/crew_texts.h"

#include <set>

#include "config/crews_set_info_raw.h"
#include "config/l_crew_raw.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"

std::string CrewNationName(int nation) { return nation < 1 ? "" : Loc(fmt::format("LOC_NATION_{}", nation)); }

std::string CrewSetName(int setType) { return LocalizationManager::Instance().GetLocalizedCrewSetString(setType); }

std::string CrewSetTitle(int setType) { return Loc("LOC_CREW_SET", CrewSetName(setType)); }

std::string CrewSlotName(int slot) { return Loc<l_crew_raw>(fmt::format("LOC_CREW_SLOT_{}", slot)); }

std::string CrewSetIconUrl(int setType) { return GlobalDefine::UI_CREW_SET_ICON_PATH + std::to_string(setType); }

std::string LargeCrewSetIconUrl(int setType) { return CrewSetIconUrl(setType) + "_L"; }

std::string CrewSlotIconUrl(int slot) { return GlobalDefine::UI_CREW_SLOT_ICON_PATH + std::to_string(slot); }

std::string CrewSetBonusText(const crews_set_info_raw& tier) {
    return tier.set_desc.empty() ? "" : Loc<l_crew_raw>(tier.set_desc);
}

int CrewSetTierCount(int setType) {
    std::set<int> members;
    // Rows that need the same number of crews collapse into one tier in the set: rows with
    // crews_bonus 2, 2 and 4 give 2 tiers, and a set type without rows gives 0.
    for (const auto* tier : crews_set_info_raw::GetCrewsSetListBySetType(setType)) members.insert(tier->crews_bonus);
    return static_cast<int>(members.size());
}
