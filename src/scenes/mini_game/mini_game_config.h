// The objects that a mini-game loads, and the layout of its map.
#pragma once

#include "engine/assets/asset.h"
#include "engine/curve.h"

struct MiniGameResource {
    std::string ResPath;
    FIELDS(ResPath)
};

struct MiniGameConfigAsset : DataAsset {
    std::vector<MiniGameResource> LevelResList;    // by level index
    std::vector<MiniGameResource> GeneralResList;  // for every level; empty paths are skipped
    FIELDS(LevelResList, GeneralResList)
};

struct MiniGameMapLevelCurveAsset : DataAsset {
    Curve LevelPositionCurve;
    int LoopCount = 20;  // number of levels after which LevelPositionCurve repeats
    int Gap = 160;
    FIELDS(LevelPositionCurve, LoopCount, Gap)

    float GetLevelPosY(int levelIndex) const {
        const int loop = std::max(LoopCount, 1);
        return LevelPositionCurve.At(static_cast<float>(levelIndex % loop) / static_cast<float>(loop));
    }
};
