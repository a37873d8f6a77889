// The boxes that a fleet earns for its damage to the boss: each for a range of damage at one difficulty.
#pragma once

#include "config/fleet_boss_reward_columns.h"

struct HeldFleetBossAward;

struct fleet_boss_reward_raw : Record<fleet_boss_reward_raw, fleet_boss_reward_columns> {
    static void ForceInit();

    // Null when there is none.
    static const std::vector<fleet_boss_reward_raw*>* GetFleetBossRewardList(int difficulty);
    static fleet_boss_reward_raw* GetFleetBossRewardInfo(int difficulty, uint64_t damage);

    bool IsEarnedBy(uint64_t damage) const;
    static bool CanClaim(const fleet_boss_reward_raw& raw, const std::vector<HeldFleetBossAward>& awards);

    // By difficulty - 1. A difficulty whose predecessor has no rows before it is left out.
    static inline std::vector<std::vector<fleet_boss_reward_raw*>> FleetBossDifficultyRewardCollection;
};
