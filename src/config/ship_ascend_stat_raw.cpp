#include "config/ship_ascend_stat_raw.h"

#include <algorithm>

#include "config/change_attributes_raw.h"
#include "config/system_config.h"

namespace {

// Indices: type - 1 and level - 1.
std::vector<std::vector<ShipAscendAttrsAddition>> additions;

void Add(ShipAscendAttrsAddition& addition, const ship_ascend_stat_raw& row) {
    for (const int id : {row.stat_1, row.stat_2, row.stat_3, row.stat_4, row.stat_5, row.stat_6}) {
        const change_attributes_raw* change = id > 0 ? change_attributes_raw::GetData(id) : nullptr;
        if (!change) continue;
        const auto attribute = static_cast<size_t>(change->ShipAttrType());
        if (attribute < addition.fixed.size())
            (change->IsPercentValue() ? addition.percent : addition.fixed)[attribute] += change->value;
    }
}

}  // namespace

void ship_ascend_stat_raw::ForceInit() {
    additions.clear();
    std::vector<std::vector<const ship_ascend_stat_raw*>> rows;
    for (const ship_ascend_stat_raw* row : GetDataList()) {
        if (row->type < 1 || row->ascension < 1 || row->ascension > SystemConfig::MaximumRankLevel) continue;
        if (rows.size() < static_cast<size_t>(row->type)) rows.resize(row->type);
        auto& levels = rows[row->type - 1];
        levels.resize(SystemConfig::MaximumRankLevel);
        levels[row->ascension - 1] = row;
    }
    for (const auto& levels : rows) {
        ShipAscendAttrsAddition total;
        auto& totals = additions.emplace_back();
        for (const ship_ascend_stat_raw* row : levels) {
            if (row) Add(total, *row);
            totals.push_back(total);
        }
    }
}

const ShipAscendAttrsAddition* ship_ascend_stat_raw::GetAscendAttrsAddition(int ascendType, int ascendLevel) {
    if (additions.empty()) ForceInit();
    if (ascendLevel < 1 || additions.empty()) return nullptr;
    const auto& levels = additions[std::clamp<int>(ascendType, 1, additions.size()) - 1];
    return levels.empty() ? nullptr : &levels[std::min<size_t>(ascendLevel, levels.size()) - 1];
}
