#include "config/hall_upgrade_raw.h"

#include <set>

void hall_upgrade_raw::ForceInit() {
    std::set<int> upgrades;
    MAX_UPGRADE_LEVEL = 0;  // all upgrades have as many levels as the first
    for (const hall_upgrade_raw* row : GetDataList()) {
        upgrades.insert(row->upgrade_id);
        MAX_UPGRADE_LEVEL += row->upgrade_id == 1;
    }
    UPGRADE_TYPE_COUNT = static_cast<int>(upgrades.size());
}

hall_upgrade_raw* hall_upgrade_raw::GetData(int upgradeId, int upgradeLevel) {
    if (upgradeId < 1 || upgradeId > UPGRADE_TYPE_COUNT || upgradeLevel < 1 || upgradeLevel > MAX_UPGRADE_LEVEL)
        return nullptr;
    return GetData(upgradeId * 1000 + upgradeLevel);
}
