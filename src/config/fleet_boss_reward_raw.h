// Reward boxes for the damage that a fleet does to the boss.
#pragma once

#include "config/fleet_boss_reward_columns.h"

struct HeldFleetBossAward;

struct fleet_boss_reward_raw : Record<fleet_boss_reward_raw, fleet_boss_reward_columns> {
    static void ForceInit();

    static const std::vector<fleet_boss_reward_raw*>* GetFleetBossRewardList(int difficulty);  // null if there is none
    static fleet_boss_reward_raw* GetFleetBossRewardInfo(int difficulty, uint64_t damage);

    bool IsEarnedBy(uint64_t damage) const;
    static bool CanClaim(const fleet_boss_reward_raw& raw, const std::vector<HeldFleetBossAward>& awards);

    // index: difficulty - 1
    static inline std::vector<std::vector<fleet_boss_reward_raw*>> FleetBossDifficultyRewardCollection;
};
