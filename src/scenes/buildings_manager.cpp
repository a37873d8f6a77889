/*
 * Joins the scene's buildings with their config rows by CfgId and finds them by type in a linear
 * search. Pointers from GetBuilding() point into the list, so the next Init() invalidates them.
 */
#include "scenes/buildings_manager.h"

#include "config/building_entrance_raw.h"

void BuildingsManager::Init() {
    mBuildingList.clear();
    const LobbyBuildings* buildings = LobbyBuildings::Instance();
    if (!buildings) return;
    for (const Ref<BuildingConfig>& building : buildings->Buildings)
        if (const auto* row = building ? building_entrance_raw::GetData(building->CfgId) : nullptr)
            mBuildingList.push_back({building, row});
}

const BuildingData* BuildingsManager::GetBuilding(BuildingType type) const {
    for (const BuildingData& building : mBuildingList)
        if (building.Config && building.Config->CfgId == static_cast<int>(type)) return &building;
    return nullptr;
}
