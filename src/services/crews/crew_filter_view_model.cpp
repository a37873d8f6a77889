/*
 * Reduces a list of crews to those that match the player's choices. Filter collects the chosen
 * values of each property, may add crews aboard ships, and then erases whatever fails one combined
 * test, so the survivors keep their order.
 */
#include "services/crews/crew_filter_view_model.h"

#include <algorithm>

#include "config/crews_info_raw.h"
#include "services/crews/crew_service.h"

namespace {

std::vector<int> ChosenValues(const CrewFilterViewModel::Options& options) {
    std::vector<int> values;
    for (const auto& option : options)
        if (option.IsSelected) values.push_back(option.Value);
    return values;
}

bool IsAmong(int value, const std::vector<int>& values) { return std::ranges::find(values, value) != values.end(); }

// No choice means no restriction.
bool Admits(const std::vector<int>& chosen, int value) { return chosen.empty() || IsAmong(value, chosen); }

bool HasKind(const std::vector<CrewAttribute>& attributes, int kind) {
    return std::ranges::find(attributes, kind, &CrewAttribute::CrewAttrType) != attributes.end();
}

// Accessories of the last slot use the numbers 5, 6 and 7 for the main attributes 1, 2 and 3.
void WidenForLastSlot(std::vector<int>& mainKinds) {
    for (const auto& [chosen, also] : {std::pair(1, 5), {2, 6}, {3, 7}})
        if (IsAmong(chosen, mainKinds)) mainKinds.push_back(also);
}

}  // namespace

CrewList CrewFilterViewModel::Filter(CrewList crews, const CrewService& crewService) const {
    constexpr int kLastSlot = 9;
    const auto stars = ChosenValues(StarItemModels), rarities = ChosenValues(RarityItemModels);
    const auto slots = ChosenValues(SlotItemModels), minorKinds = ChosenValues(MinorAttrItemModels);
    auto mainKinds = ChosenValues(MainAttrItemModels);
    // With slot 9 and main attribute 2 chosen, the search accepts attributes 2 and 6.
    if (IsAmong(kLastSlot, slots)) WidenForLastSlot(mainKinds);

    // Added before the test, so crews aboard ships must match the same choices. The list passed in
    // should not contain them already, or they would be returned twice.
    if (IsEquipSelected && EquipFilterEnable && !IsRecentSelected)
        for (const auto& [shipId, aboard] : crewService.GetShipCrews())
            crews.insert(crews.end(), aboard.begin(), aboard.end());

    // A crew needs any one of the chosen main attributes but every chosen minor one. The explicit
    // check for empty mainKinds is needed because any_of is false for an empty list, whereas
    // all_of is true. The kind is checked here as well, since ships may carry both crews and
    // accessories.
    const auto passes = [&](const CrewItemData& crew) {
        const crews_info_raw& row = *crew.CrewsInfoRaw();
        return crew.IsAccessory() == IsAccessory && Admits(stars, row.star) && Admits(rarities, crew.Rarity()) &&
               Admits(slots, row.slot) &&
               (mainKinds.empty() ||
                std::ranges::any_of(mainKinds, [&](int kind) { return HasKind(crew.MainAttrList(), kind); })) &&
               std::ranges::all_of(minorKinds, [&](int kind) { return HasKind(crew.MinorAttrList(), kind); }) &&
               (!IsRecentSelected || crewService.IsNewCrew(crew.Id()));
    };
    std::erase_if(crews, [&](const auto& crew) { return !passes(*crew); });
    return crews;
}

// Tells whether at least one option in the five groups is chosen.
bool CrewFilterViewModel::IsSelectedFilter() const {
    for (const Options* options :
         {&StarItemModels, &RarityItemModels, &SlotItemModels, &MainAttrItemModels, &MinorAttrItemModels})
        if (std::ranges::any_of(*options, &Option::IsSelected)) return true;
    return false;
}
