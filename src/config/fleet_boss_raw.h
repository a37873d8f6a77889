// The difficulties of the fleet boss, numbered from 1.
#pragma once

#include "config/fleet_boss_columns.h"
#include "config/fleet_boss_difficulty_data.h"

struct fleet_boss_raw : Record<fleet_boss_raw, fleet_boss_columns> {
    static void ForceInit() {
        sFleetBossRawForAllDifficulties.clear();
        for (const fleet_boss_raw* row : GetDataList()) sFleetBossRawForAllDifficulties.emplace_back(*row);
    }

    static inline std::vector<FleetBossDifficultyData> sFleetBossRawForAllDifficulties;
};
