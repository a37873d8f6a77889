#pragma once

#include "config/attributes.h"

#include <string>

struct ship_info_raw;
struct ship_levelup_raw;
struct ship_rank_info_raw;

class ShipLevelRankAttribute {
public:
    ShipLevelRankAttribute() = default;

    // The rank limits the level, unless customLevelLimit is given.
    ShipLevelRankAttribute(int level, int rank, ship_info_raw* shipInfoRaw, int customLevelLimit = 0);

    int Level() const { return mLevel; }
    int Rank() const { return mRank; }  // number of stars
    float GetShipAttribute(EnumShipInfoAttr attrType) const;
    int GetProvideExp() const;  // experience for the ship that consumes this one
    static std::string GetRankIconUrl(int maxRank, int rank);

    ship_rank_info_raw* ShipRankInfoRaw = nullptr;
    ship_levelup_raw* ShipCurrentLevelUpRaw = nullptr;
    ship_levelup_raw* ShipNextLevelUpRaw = nullptr;  // the current row if the level is at its limit
    bool IsLevelMax = false;
    bool IsRankMax = false;
    int LevelLimit = 0;

private:
    int mLevel = 0;
    int mRank = 0;
    ship_info_raw* mShipInfoRaw = nullptr;
};
