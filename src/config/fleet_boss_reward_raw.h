// Reward boxes for a fleet's damage to the boss: one for each range of damage and difficulty.
#pragma once

#include "config/fleet_boss_reward_columns.h"

struct HeldFleetBossAward;

struct fleet_boss_reward_raw : Record<fleet_boss_reward_raw, fleet_boss_reward_columns> {
    static void ForceInit();

    // Null if there is none.
    static const std::vector<fleet_boss_reward_raw*>* GetFleetBossRewardList(int difficulty);
    static fleet_boss_reward_raw* GetFleetBossRewardInfo(int difficulty, uint64_t damage);

    bool IsEarnedBy(uint64_t damage) const;
    static bool CanClaim(const fleet_boss_reward_raw& raw, const std::vector<HeldFleetBossAward>& awards);

    // By difficulty - 1. A difficulty is skipped if the previous one has no rows before it.
    static inline std::vector<std::vector<fleet_boss_reward_raw*>> FleetBossDifficultyRewardCollection;
};
