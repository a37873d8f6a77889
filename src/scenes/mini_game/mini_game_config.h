// Which objects a mini-game loads, and how its map is drawn.
#pragma once

#include "engine/assets/asset.h"
#include "engine/curve.h"

struct MiniGameResource {
    std::string ResPath;  // of a prefab
    FIELDS(ResPath)
};

struct MiniGameConfigAsset : DataAsset {
    std::vector<MiniGameResource> LevelResList;    // by the level's index
    std::vector<MiniGameResource> GeneralResList;  // for every level; blank ones are passed over
    FIELDS(LevelResList, GeneralResList)
};

struct MiniGameMapLevelCurveAsset : DataAsset {
    Curve LevelPositionCurve;
    int LoopCount = 20;  // levels, after which the way repeats itself
    int Gap = 160;
    FIELDS(LevelPositionCurve, LoopCount, Gap)

    float GetLevelPosY(int levelIndex) const {
        const int loop = std::max(LoopCount, 1);
        return LevelPositionCurve.At(static_cast<float>(levelIndex % loop) / static_cast<float>(loop));
    }
};
