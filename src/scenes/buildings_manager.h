// Maps the port's buildings to their features.
#pragma once

#include <vector>

#include "base/singleton.h"
#include "scenes/lobby_buildings.h"

struct building_entrance_raw;

enum class BuildingType {
    BuildingNone,
    BuildingPortal,
    BuildingStrengthen,
    BuildingGreatHall,
    BuildingMarket,
    BuildingMine,
    BuildingTrain,
    BuildingAd,
};

struct BuildingData {
    Ref<BuildingConfig> Config;
    const building_entrance_raw* BuildingEntranceRaw;
};

class BuildingsManager : public Singleton<BuildingsManager> {
public:
    void Init();  // reads the buildings of the current scene
    // Only buildings with a row in building_entrance.
    const std::vector<BuildingData>& BuildingList() const { return mBuildingList; }
    const BuildingData* GetBuilding(BuildingType type) const;  // null if there is none

private:
    std::vector<BuildingData> mBuildingList;
};
