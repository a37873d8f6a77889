/*
 * Sorts a level's limit rows into lists by type, then checks the ship's properties and level
 * against them.
 */
#include "rules/expedition_limits.h"

#include "config/novice_expedition_raw.h"
#include "config/ship_limit_in_formation_raw.h"
#include "config/ship_limitation.h"

namespace {

struct Limits {
    std::vector<int32_t> rarity, level, color, nation, ship_type, tag;
};

Limits LimitsOf(const novice_expedition_raw& expeditionLevel) {
    Limits limits;
    // A row's type is the index here, from 0 for rarity to 4 for ship_type, so the order must not
    // change.
    const std::array lists{&limits.rarity, &limits.level, &limits.color, &limits.nation, &limits.ship_type};
    for (const int id : expeditionLevel.ship_limit)
        if (const auto* row = ship_limit_in_formation_raw::GetData(id); row && row->type >= 0 && row->type < 5)
            lists[row->type]->push_back(row->parm);
    return limits;
}

}  // namespace

bool IsAdmitted(const ship_info_raw& ship, int shipLevel, const novice_expedition_raw& level) {
    const Limits limits = LimitsOf(level);
    // The highest listed level is the cap: with 20 and 30, a ship of level 30 passes and one of 31
    // doesn't.
    return AdmitsShip(limits, ship) && (limits.level.empty() || std::ranges::max(limits.level) >= shipLevel);
}
