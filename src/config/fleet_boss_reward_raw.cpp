#include "config/fleet_boss_reward_raw.h"

#include <algorithm>

#include "config/held_fleet_boss_award.h"

void fleet_boss_reward_raw::ForceInit() {
    auto& groups = FleetBossDifficultyRewardCollection;
    groups.clear();
    for (fleet_boss_reward_raw* row : GetDataList()) {
        const int known = static_cast<int>(groups.size());
        if (row->difficulty < 1 || row->difficulty > known + 1) continue;
        if (row->difficulty == known + 1) groups.emplace_back();
        groups[row->difficulty - 1].push_back(row);
    }
}

const std::vector<fleet_boss_reward_raw*>* fleet_boss_reward_raw::GetFleetBossRewardList(int difficulty) {
    const auto& groups = FleetBossDifficultyRewardCollection;
    return difficulty < 1 || difficulty > static_cast<int>(groups.size()) ? nullptr : &groups[difficulty - 1];
}

fleet_boss_reward_raw* fleet_boss_reward_raw::GetFleetBossRewardInfo(int difficulty, uint64_t damage) {
    if (const auto* boxes = GetFleetBossRewardList(difficulty))
        for (fleet_boss_reward_raw* box : *boxes)
            if (box->IsEarnedBy(damage)) return box;
    return nullptr;
}

bool fleet_boss_reward_raw::IsEarnedBy(uint64_t damage) const {
    return damage >= static_cast<uint64_t>(damage_min) &&
           (damage_max < 1 || damage <= static_cast<uint64_t>(damage_max));
}

bool fleet_boss_reward_raw::CanClaim(const fleet_boss_reward_raw& raw, const std::vector<HeldFleetBossAward>& awards) {
    return std::ranges::any_of(awards, [&](const auto& award) { return raw.IsEarnedBy(award.record.dmg()); });
}
