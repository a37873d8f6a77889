// Which ships can rank up at once, and what each would use up for it under the player's filter.
#pragma once

#include <vector>

#include "items/ship_item_data.h"
#include "ui/common/widgets/filter_sort_panel.h"
#include "ui/hangar/upgrade/spare_ships.h"

struct RankUpFilterOptions {
    static inline const std::vector DefaultRarityTypeSortList{
        RankUpFilterRarityType::WorkShip, RankUpFilterRarityType::Common, RankUpFilterRarityType::Uncommon,
        RankUpFilterRarityType::Rare,     RankUpFilterRarityType::Epic,   RankUpFilterRarityType::Legendary};
    static inline const std::vector DefaultColorTypeSortList{
        RankUpFilterColorType::Assault, RankUpFilterColorType::Recon, RankUpFilterColorType::Firepower,
        RankUpFilterColorType::Special};

    // With one of these, such ships are used up too.
    bool IsDisableCheckCrew = false, IsDisableCheckSkill = false, IsDisableCheckTag = false;
    bool IsDisableCheckAscend = false, IsDisableCheckFusion = false;

    // The first goes first; what is not listed is kept.
    std::vector<RankUpFilterRarityType> RaritySortList = DefaultRarityTypeSortList;
    std::vector<RankUpFilterColorType> ColorSortList = DefaultColorTypeSortList;

    void Reset() { *this = {}; }
};

// A priority is a place in such a list, from 0; -1 for what is not in it.
template <class Type>
int PriorityIn(const std::vector<Type>& list, Type type) {
    const auto found = std::ranges::find(list, type);
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

// Two that are both in the list change places.
template <class Type>
void ChangePriority(std::vector<Type>& list, Type type, int toPriority) {
    const int fromPriority = PriorityIn(list, type);
    const bool isInside = toPriority >= 0 && toPriority < std::ssize(list);
    if (isInside && fromPriority >= 0) return std::swap(list[fromPriority], list[toPriority]);
    std::erase(list, type);
    if (toPriority >= 0) list.insert(isInside ? list.begin() + toPriority : list.end(), type);
}

struct PlannedRankUp {
    std::shared_ptr<ShipItemData> Ship;
    CommonItemList Food;  // ships, and single crests
};

ShipItemList FindCanRankUpShips();
ShipItemList FindEatableShips(const RankUpFilterOptions& options, const ShipIds& inTeams);  // crests as work ships

// For the targets of this rank, as far as the food goes and a full team is left.
std::vector<PlannedRankUp> PlanRankUps(int rank, const ShipItemList& targets, const ShipItemList& eatable);
