#include "config/ship_levelup_stat_raw.h"

#include <algorithm>

#include "base/log.h"
#include "config/system_config.h"
#include "engine/curve.h"
#include "engine/scene/prefab.h"
#include "framework/assets/asset_paths.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/versions.h"

namespace {

struct ShipLevelUpCurve : DataAsset {
    Curve LevelUpCurve;  // growth from 0 at the lowest level to 1 at the highest
    FIELDS(LevelUpCurve)
};

struct Growth {
    int minLevel, maxLevel;
    float minMultiplier, maxMultiplier;
    std::shared_ptr<ShipLevelUpCurve> curve;

    float At(int level) const {
        if (level <= minLevel) return minMultiplier;
        if (level >= maxLevel) return maxMultiplier;
        const float way = static_cast<float>(level - minLevel) / (maxLevel - minLevel);
        return minMultiplier + (maxMultiplier - minMultiplier) * (curve ? curve->LevelUpCurve.At(way) : way);
    }
};

struct RankGrowth {
    Growth normal, beyond;  // `beyond` is added for levels above normal.maxLevel

    float At(int level) const {
        return level <= normal.maxLevel ? normal.At(level) : normal.maxMultiplier + beyond.At(level - normal.maxLevel);
    }
};

std::vector<RankGrowth> ranks;

// Returns null, which means linear growth, and logs an error if the asset is missing.
std::shared_ptr<ShipLevelUpCurve> LoadCurve(const char* column, const std::string& name) {
    if (name.empty()) throw std::runtime_error(fmt::format("{} not config!", column));
    TextTypes::Instance().AddRecord<ShipLevelUpCurve>("ShipLevelUpCurve");
    const std::string path = GlobalDefine::SHIP_LEVELUP_CURVE_ROOT_PATH + name + ".asset";
    // Keeps the bundle open while reading.
    const auto bundle = Versions::Instance().Contains(path) ? BundledAsset::Load(path) : nullptr;
    auto curve = Assets::Instance().Load<ShipLevelUpCurve>(path);
    if (!curve) LogError("{} not found! {}", column, name);
    return curve;
}

// Null for a rank without a row.
std::vector<const ship_levelup_stat_raw*> RowOfEachRank() {
    std::vector<const ship_levelup_stat_raw*> rows(std::max(ship_levelup_stat_raw::MaximumRank(), 0));
    for (const ship_levelup_stat_raw* row : ship_levelup_stat_raw::GetDataList()) {
        if (row->rank < 1 || row->rank > std::ssize(rows))
            throw std::runtime_error(fmt::format("row {} is for rank {}, which does not exist", row->id, row->rank));
        rows[row->rank - 1] = row;
    }
    return rows;
}

}  // namespace

int ship_levelup_stat_raw::MaximumRank() { return SystemConfig::MaximumRankLevel; }

void ship_levelup_stat_raw::ForceInit() {
    ranks.clear();
    MaximumLevel = 0;
    try {
        float multiplier = 1;  // factor for level 1 of the current rank
        for (const ship_levelup_stat_raw* found : RowOfEachRank()) {
            const auto& row = Need(found, "row of a rank");
            if (row.max_level < 2) throw std::runtime_error("max_level must > 1 !");
            MaximumLevel = row.max_level;
            const float highest = multiplier * row.max_level_stat_factor;
            ranks.push_back({{1, row.max_level, multiplier, highest, LoadCurve("levelup_curve", row.levelup_curve)},
                             {0, row.beyond_level, 0, multiplier * row.beyond_level_stat_factor,
                              LoadCurve("beyond_levelup_curve", row.beyond_level_curve)}});
            multiplier = highest * row.rankup_stat_factor;
        }
    } catch (const std::exception& error) {
        LogError("Initialize level up stats failed! {}", error.what());
    }
}

float ship_levelup_stat_raw::GetLevelUpMultiplier(int rank, int level) {
    return rank < 1 || rank > static_cast<int>(ranks.size()) ? 0 : ranks[rank - 1].At(level);
}
