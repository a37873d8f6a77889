// Which building of the port leads to which feature.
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
    void Init();                                                                     // from the scene that is there now
    const std::vector<BuildingData>& BuildingList() const { return mBuildingList; }  // those that have a row
    const BuildingData* GetBuilding(BuildingType type) const;                        // null when there is none

private:
    std::vector<BuildingData> mBuildingList;
};
