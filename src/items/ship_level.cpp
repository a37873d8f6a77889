/*
 * Resolves a level and a rank to their config rows once, on construction, so that later queries
 * only read the stored rows. Another level or rank therefore needs a new object. Attribute values
 * aren't stored but computed on each call from the row of the ship's type.
 */
#include "items/ship_level.h"

#include <fmt/core.h>

#include "config/attribute_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_levelup_raw.h"
#include "config/ship_levelup_stat_raw.h"
#include "config/ship_rank_info_raw.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"

ShipLevelRankAttribute::ShipLevelRankAttribute(int level, int rank, ship_info_raw* shipInfoRaw, int customLevelLimit)
    : ShipRankInfoRaw(ship_rank_info_raw::GetDataByRankLevel(rank)),
      IsRankMax(rank >= SystemConfig::MaximumRankLevel),
      LevelLimit(customLevelLimit != 0 ? customLevelLimit
                 : ShipRankInfoRaw     ? ShipRankInfoRaw->level_limit
                                       : 0),
      mLevel(level),
      mRank(rank),
      mShipInfoRaw(shipInfoRaw) {
    // A level above the limit is cut to it: with a limit of 30, level 35 becomes 30. If the rank
    // has no row and no custom limit is given, the limit is 0 and so is the level.
    if (level >= LevelLimit) {
        mLevel = LevelLimit;
        IsLevelMax = true;
    }
    // Looks up mLevel, not the argument, so that the row matches the level after the cut.
    ShipCurrentLevelUpRaw = ship_levelup_raw::GetData(rank, mLevel);
    ShipNextLevelUpRaw = IsLevelMax ? ShipCurrentLevelUpRaw : ship_levelup_raw::GetData(rank, mLevel + 1);
}

float ShipLevelRankAttribute::GetShipAttribute(EnumShipInfoAttr attrType) const {
    // Needs the row of the ship's type, so a default-constructed object can't answer this.
    const ShipUpgradeAttrInfo info = mShipInfoRaw->GetUpgradeAttrInfo(attrType);
    const bool grows = info.AttributeRaw && info.AttributeRaw->upgrade_in_function == 1;
    return grows ? info.GetValue(mRank, mLevel) : info.GetBaseValue();
}

int ShipLevelRankAttribute::GetProvideExp() const {
    return ShipCurrentLevelUpRaw ? ShipCurrentLevelUpRaw->provide_exp : 0;
}

std::string ShipLevelRankAttribute::GetRankIconUrl(int maxRank, int rank) {
    return fmt::format("{}{}-{}", GlobalDefine::UI_SHIP_RANK_ICON_PATH, maxRank, rank);
}
