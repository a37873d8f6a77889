// The levels of the doom tower. Each rotation has a different tower, with separate levels for each difficulty.
#pragma once

#include "config/doomtower_level_columns.h"

enum class EDoomTowerLevelType { Normal = 1, Boss, Special };

struct doomtower_level_raw : Record<doomtower_level_raw, doomtower_level_columns> {
    static constexpr int LevelRangeWidthEachRotation = 300;  // number of level ids reserved for each rotation
    static constexpr int LevelRangeWidthEachDifficulty = 132;

    // Rotations, difficulties and levels are numbered from 1.
    static int GetDoomTowerLevelId(int rotation, int difficulty, int levelIndex) {
        return (rotation - 1) * LevelRangeWidthEachRotation + (difficulty - 1) * LevelRangeWidthEachDifficulty +
               levelIndex;
    }
    static int GetDoomTowerLevelIndex(int rotation, int difficulty, int levelId) {  // 0 if there is no such level
        return levelId < 1 ? 0 : levelId - GetDoomTowerLevelId(rotation, difficulty, 0);
    }

    // Returns null for a special level, because special levels have no next level.
    doomtower_level_raw* GetNextLevelRaw() const {
        return EDoomTowerLevelType(level_type) == EDoomTowerLevelType::Special ? nullptr : GetData(id + 1);
    }
};
