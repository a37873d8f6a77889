// Determines which ships can rank up together in one request, and what each would consume.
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

    // Each option allows consuming ships that are otherwise spared, such as those with crews.
    bool IsDisableCheckCrew = false, IsDisableCheckSkill = false, IsDisableCheckTag = false;
    bool IsDisableCheckAscend = false, IsDisableCheckFusion = false;

    // By priority. Ships whose rarity or colour is not listed are never consumed.
    std::vector<RankUpFilterRarityType> RaritySortList = DefaultRarityTypeSortList;
    std::vector<RankUpFilterColorType> ColorSortList = DefaultColorTypeSortList;

    void Reset() { *this = {}; }
};

template <class Type>
int PriorityIn(const std::vector<Type>& list, Type type) {
    const auto found = std::ranges::find(list, type);
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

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
    CommonItemList Food;  // ships to consume, and crests (items that replace a ship)
};

ShipItemList FindCanRankUpShips();
// Returns the ships that may be consumed, in the order in which they are used. Also returns each crest (an item that
// replaces a ship) as a ship.
ShipItemList FindEatableShips(const RankUpFilterOptions& options, const ShipIds& inTeams);

// Plans as many rank-ups as possible, but keeps enough ships for a full team.
std::vector<PlannedRankUp> PlanRankUps(int rank, const ShipItemList& targets, const ShipItemList& eatable);
